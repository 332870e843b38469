/*
 * Shows how many unexpired wild cards the album holds and counts down to the first expiry. SetData
 * binds the album; after that, a change in the current album's number of packs and the end of the
 * countdown both lead to UpdateView, which reads the packs anew and starts the timer on the
 * soonest. A press opens the popup for the bound album.
 */
using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>The button that leads to the wild cards, with their number and the time of the first to expire.</summary>
[Element]
public sealed class WildCardBtnView : Component
{
    private CollectiblesAlbumModel? m_model;
    private CollectiblesView? m_collectiblesView;
    private Subscription? subscription;
    private WildCardTimer? timer;

    public Text m_timer = null!;
    public Node m_title = null!;
    public Badge m_indicationText = null!;

    /// <summary>Raised when a wild card has expired.</summary>
    public event Action? OnWildcardTimerEnd;

    public Button Btn => Node.Get<Button>()!;

    /// <summary>The soonest to expire first.</summary>
    public List<CollectiblesPackModel> GetJokerPacks() =>
        [.. (m_model?.packs ?? []).Where(pack => pack is { isJoker: true, IsExpired: false }).OrderBy(pack => pack.packExpirationDateTime)];

    public void SetData(CollectiblesAlbumModel model, CollectiblesView collectiblesView)
    {
        (m_model, m_collectiblesView) = (model, collectiblesView);
        // The former subscription ends first, so that a second SetData doesn't leave UpdateView
        // attached to the earlier album too.
        subscription?.Dispose();
        if (collectiblesView.Controller?.GetCurrentAlbum() is { } current)
        {
            current.onPacksAmountChanged += UpdateView;
            subscription = new(this, () => current.onPacksAmountChanged -= UpdateView);
        }
        UpdateView(0);
    }

    /// <param name="count">Not used: it counts packs too.</param>
    public void UpdateView(int count)
    {
        var packs = GetJokerPacks();
        var isOnScreen = m_collectiblesView?.Controller is { } controller && controller.GetCurrentAlbum() == controller.LastOpenedAlbumModel;
        m_title.Active = packs.Count == 0 && isOnScreen;
        m_timer.Node.Active = packs.Count > 0;
        m_indicationText.Text = PackCount.Of(packs.Count);
        Node.Get<Animator>()!.Enabled = packs.Count > 0;
        // With no packs this only stops the running countdown.
        timer?.Start(packs);
    }

    public void Button_OpenWildCardPopup()
    {
        if (m_model != null)
            m_collectiblesView?.OpenWildCardPopup(m_model);
    }

    protected override void OnCreated()
    {
        timer = new(this, m_timer, TimerEnds);
        Btn.Clicked += Button_OpenWildCardPopup;
    }

    protected override void OnEnabled() => timer?.Restart();

    private void TimerEnds()
    {
        // GetJokerPacks leaves expired packs out, so the number falls and the countdown moves on
        // to the next pack before listeners hear of the end.
        UpdateView(0);
        Host.Raise(OnWildcardTimerEnd);
    }
}
