/*
 * Presents the packs of one rarity in the popup, greyed when there are none. WildCardPopupView
 * hands them over through SetData, which sorts them, so that the timer and ButtonClick both take
 * the first. A press goes back to the popup, either to choose a card in the album or to convert
 * the wild card. When the countdown ends, expired packs leave this item's list and the album's.
 */
using Engine;

namespace common.collectibles;

/// <summary>The wild cards of one rarity.</summary>
[Element]
public sealed class WildCardItem : Component
{
    private CollectiblesAlbumModel? m_model;
    private List<CollectiblesPackModel> m_packs = [];
    private WildCardPopupView wildCardPopupView = null!;
    private WildCardTimer? timer;
    private int m_wildcardIndex;

    public Picture picture = null!;
    public Text m_timer = null!;
    public Node m_timerContainer = null!;
    public Badge m_norificationText = null!;
    public Node m_tooltipContainer = null!;
    public Text tooltipText = null!;

    /// <summary>
    /// The index counts from 0 and the rarities from 4, so index 2 gives rarity 6.
    /// </summary>
    public int rarity => m_wildcardIndex + WildHeaderDisplayData.LowestRarity;

    public void SetData(CollectiblesAlbumModel model, List<CollectiblesPackModel> packs, int wildcardIndex, WildCardPopupView parent)
    {
        (m_model, m_wildcardIndex, wildCardPopupView) = (model, wildcardIndex, parent);
        // A sorted copy: TimerEnds can remove packs from it without changing the caller's list.
        m_packs = [.. packs.OrderBy(pack => pack.packExpirationDateTime)];
        m_tooltipContainer.Active = false;
        UpdateView();
    }

    public void UpdateView()
    {
        var hasCards = m_packs.Count > 0;
        picture.Art = WildHeaderDisplayData.ArtOf(m_wildcardIndex);
        picture.Grey = hasCards ? 0 : 1;
        picture.Opacity = hasCards ? 1 : .35f;
        m_timerContainer.Active = hasCards;
        m_norificationText.Text = PackCount.Of(m_packs.Count);
        timer?.Start(m_packs);
    }

    /// <summary>Uses the wild card that expires first: for a missing card if there is one, and otherwise for kavrels.</summary>
    public void ButtonClick()
    {
        // An empty list ends the press here; otherwise the pattern takes the first pack, which is
        // the soonest to expire.
        if (m_packs is not [var wildcard, ..])
            return;
        if (wildCardPopupView.DoesSwappableExistInAlbum(wildcard.maxRarity))
            wildCardPopupView.OpenWildcardAlbumPanel(wildcard, m_wildcardIndex);
        else
            wildCardPopupView.WildcardGetDuplicates(m_model!.id, wildcard.id);
    }

    /// <param name="text">Null leaves the text as it is.</param>
    public void OpenTooltip(string? text)
    {
        m_tooltipContainer.Active = true;
        tooltipText.Content = text ?? tooltipText.Content;
    }

    public void OnTooltipBlockerClick() => m_tooltipContainer.Active = false;

    protected override void OnCreated()
    {
        timer = new(this, m_timer, TimerEnds);
        Node.Get<Button>()!.Clicked += ButtonClick;
    }

    protected override void OnEnabled() => timer?.Restart();

    private void TimerEnds()
    {
        // Must come before UpdateView, which doesn't look at expiry itself and would count the
        // expired pack and start the timer on it again.
        m_packs.RemoveAll(pack => pack.IsExpired);
        // Setting the packs has the album count them anew.
        m_model!.packs = [.. m_model.packs.Where(pack => !(pack.isJoker && pack.maxRarity == rarity && pack.IsExpired))];
        UpdateView();
        if (m_packs.Count == 0)
            OpenTooltip("This wild card has expired.");
    }
}
