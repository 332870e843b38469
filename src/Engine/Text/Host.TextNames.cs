namespace Engine;

public abstract partial class Host
{
    private Theme? named;
    private string? refusedTag;

    /// <summary>What tags in texts can name: the host's pictures, the theme's colours and, as materials, its styles for texts.</summary>
    public TextNames TextNames
    {
        get
        {
            if (field != null && named == Templates.Theme)
                return field;
            named = Templates.Theme;
            return field = new TextNames
            {
                Pictures = Services.Get(() => new InlinePictures(Pictures)),
                Colors = named.ColorNames.ToDictionary(name => name, named.Color, StringComparer.OrdinalIgnoreCase),
                Materials = named.StylesOf("Text").ToDictionary(name => name, name => ReadMaterial(named, name), StringComparer.OrdinalIgnoreCase),
                TagRefused = ReportTag,
            };
        }
    }

    /// <summary>A text is set several times while it is measured; one error is enough.</summary>
    private void ReportTag(string tag)
    {
        if (tag != refusedTag)
            Log.Error($"A text has the tag {tag}, which is passed over: at most {TextStyle.Largest} is allowed.");
        refusedTag = tag;
    }

    private TextMaterial ReadMaterial(Theme theme, string name)
    {
        var material = new TextMaterial();
        var reader = new ValueReader(theme);
        var styles = new Stack<ContentElement>();
        var style = theme.Style("Text", name);
        // Styles may name each other as their base.
        while (style != null && !styles.Contains(style))
        {
            styles.Push(style);
            style = style.Attribute("style") is { } below ? theme.Style("Text", below.Text) : null;
        }
        foreach (var (attribute, value) in styles.SelectMany(each => each.Attributes))
        {
            if (Members.Of(typeof(TextMaterial)).Find(attribute) is not { } member)
                continue;
            if (reader.TryRead(member.Type, value.Text, out var read, out var advice))
                member.Set(material, read);
            else
                Log.Error($"{value.Place}: {attribute} can't be '{value.Text}'. {advice}");
        }
        return material;
    }
}
