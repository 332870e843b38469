using System.Text;
using common;
using Engine;

namespace Client.Tests;

/// <summary>Bare popups in place of templates that are not built yet. A real template is never hidden.</summary>
internal static class LentTemplates
{
    // Templates whose names are not those of their views.
    private static readonly string[] plain =
    [
        "FreeCoinsPopup", "ActiveBoostersInfoPopup", "QuestInfoPopup", "QuestInfoPopup_Boost", "QuestUnlockPopup",
        "CensorshipPopup",
    ];

    private static readonly string[] overlays = ["CollectiblesUnlockedPopup"];

    public static void LendMissingPopups(this Host host)
    {
        var views = typeof(PopupBase).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(PopupBase)) && !type.IsAbstract);
        var lent = views.Select(type => (Name: type.Name, View: type.Name))
            .Concat(plain.Select(name => (Name: name, View: nameof(SimplePopup))))
            .Concat(overlays.Select(name => (Name: name, View: nameof(BareOverlayPopup))));
        host.Lend([.. lent.Where(template => !host.Templates.Has(template.Name))]);
    }

    public static void Lend(this Host host, params (string Name, string View)[] templates)
    {
        host.Templates.Elements.Add(typeof(LentTemplates).Assembly);
        host.Templates.Add("lent", [.. templates.Select(template => KeyValuePair.Create(template.Name + ".xml",
            () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes($"""<Node size="400" view="{template.View}"><Node name="Content"/></Node>"""))))]);
    }
}

public sealed class BareOverlayPopup : OverlayPopupBase;
