using System.Numerics;
using common;
using common.ims;
using Engine;

namespace cardGames.views.popups;

/// <summary>A list of the server's special games, beside the tables of the chosen one. The game's subclass makes the rows.</summary>
public abstract class VariantRoomPopup : PopupBase
{
    public const int MAX_VISIBLE_ITEMS = 5;

    protected const string Location = "M1";

    public Template itemTemplate = null!;
    public Node m_arrowUp = null!;
    public Node m_arrowDown = null!;

    /// <summary>Holds the offers. The popup manager finds it by its name, "OT_Placeholder".</summary>
    public Node m_contentPlaceholder = null!;

    public ScrollView m_scrollRect = null!;

    public virtual void Init()
    {
        m_arrowUp.Active = m_arrowDown.Active = false;
        if (!IMSController.Instance.BannersByLocations.ContainsKey(Location))
            LoggerController.Error("There must be at least one M1 in the Variant Room");
    }

    public override void PlayOpenAnimation() => FadeIn(seconds: .3, delay: .1);

    /// <param name="position">Its y is 0 at the top of the list and 1 at its end.</param>
    public virtual void OnScroll(Vector2 position)
    {
        m_arrowUp.Active = position.Y > .1f;
        if (m_arrowUp.Active)
            m_arrowDown.Active = position.Y < .8f;
    }

    public override void CloseButtonClicked() => Leave();
}
