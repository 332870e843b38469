using cardGames.controllers;
using common;
using Engine;

namespace cardGames.views.popups;

/// <summary>Lets testers change the player who is logged in. Each tab is a panel with a class of its own.</summary>
public sealed class QAAdminPanelPopup : PopupBase
{
    public List<Node> panels = [];
    public int openPanelIndex;

    public void OpenPanel(int index)
    {
        if (index < 0 || index >= panels.Count || index == openPanelIndex)
            return;
        panels[openPanelIndex].Active = false;
        panels[index].Active = true;
        openPanelIndex = index;
    }

    public override void CloseButtonClicked() => m_manager?.HidePopup();
}

/// <summary>A tab of the testers' panel.</summary>
[Element]
public abstract class QAAdminPanelTab : Component
{
    protected static QAAdminPanelController Admin => QAAdminPanelController.Instance;

    protected static void Close() => PopupManager.Instance.HidePopup();

    /// <summary>Closes the panel and makes the change; does nothing unless the field holds a whole number.</summary>
    protected static void CloseAnd(TextField field, Action<int> change)
    {
        if (!int.TryParse(field.Text, out var number))
            return;
        Close();
        change(number);
    }

    /// <summary>Fills a drop-down and chooses its first option, for which the change runs too.</summary>
    protected static void Fill(DropDown dropDown, IReadOnlyList<string> options, Action<int>? change = null)
    {
        dropDown.Reacts = options.Count > 0;
        dropDown.Options = options;
        dropDown.Chosen = 0;
        if (options.Count > 0)
            change?.Invoke(0);
    }

    /// <summary>The id of an option such as "12 | Wonders"; null without options.</summary>
    protected static int? IdOf(DropDown dropDown) =>
        int.TryParse(dropDown.Options.ElementAtOrDefault(dropDown.Chosen)?.Split(" |")[0], out var id) ? id : null;
}
