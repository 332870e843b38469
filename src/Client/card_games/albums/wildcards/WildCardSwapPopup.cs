/*
 * Runs the swap of a wild card for a chosen card, from the question to the landing in the set.
 * UpdateView has to come first, as it stores what the buttons and the movement use. Confirming
 * sends the request through the game controller, and its callback starts FlyToLocation. That
 * routine plays the movement on fixed waits, then refreshes the set, checks for completed sets and
 * hides the popup.
 */
using System.Collections;
using cardGames.collectibles.controllers;
using Engine;

namespace common.collectibles;

/// <summary>Asks whether the wild card is to become the chosen card, and shows how it does.</summary>
[Element]
public sealed class WildCardSwapPopup : Component
{
    /// <summary>
    /// These three waits make the movement last 5.5 seconds in all. They aren't read from the
    /// animation, so a change of its length has to be matched here.
    /// </summary>
    private const double SpinSeconds = 4.5;
    private const double WhooshSeconds = .5;
    private const double LandingSeconds = .5;
    private const int AceRarity = 6;

    private CollectiblesView parentView = null!;
    private CollectiblesPackModel wildcard = null!;
    private CollectiblesCardModel card = null!;
    /// <summary>
    /// This id goes into the swap request, while m_setModelID goes to the card views.
    /// </summary>
    private int setId;
    private int m_setModelID;

    /// <summary>The chosen card, in the question and in the movement.</summary>
    public CollectiblesCardItemView swapCard = null!;
    public CollectiblesCardItemView swapCardAnimation = null!;
    public Picture wildcardImage = null!;
    public Picture m_wildCardImageAnim = null!;
    public Text swapCardName = null!;
    public Button confirmButton = null!;
    public Button exitButton = null!;
    public Node m_animation = null!;
    public Node m_popup = null!;
    public Node m_bg = null!;
    /// <summary>
    /// Moving and scaling get the same value, so that they stay in step. LandingSeconds has to
    /// leave them enough time.
    /// </summary>
    public double _packFlySpeed = .4;

    /// <summary>From the server's answer until the card lies in its set.</summary>
    public bool IsSwapping { get; private set; }

    private CollectiblesController Controller => parentView.Controller!;

    public void UpdateView(CollectiblesView parentView, CollectiblesPackModel wildcard, int setId, int wildcardIndex, CollectiblesCardModel card, int setModelID, string? cardArt)
    {
        (this.parentView, this.wildcard, this.card) = (parentView, wildcard, card);
        (this.setId, m_setModelID) = (setId, setModelID);
        ShowCard(swapCard);
        ShowCard(swapCardAnimation);
        wildcardImage.Art = m_wildCardImageAnim.Art = WildHeaderDisplayData.ArtOf(wildcardIndex);
        // A confirmed swap hides both buttons and stops the confirm button from reacting, so all
        // of this is restored each time the question is shown.
        confirmButton.Node.Active = exitButton.Node.Active = confirmButton.Reacts = true;
        // Rarity 5 gives "5 Kavrels Card", whose non-breaking spaces keep it on one line; rarity 6
        // gives "Ace Card".
        swapCardName.Content = card.cardName + (card.rarity >= AceRarity ? " Ace Card" : $" {card.rarity}\u00A0Kavrels\u00A0Card");
        m_animation.Active = false;
        m_popup.Active = m_bg.Active = true;
    }

    public void Button_OnWildConfirmCancel()
    {
        if (parentView.albumView.CheckForEndOfAlbum())
            return;
        Host.Raise(Controller.PlayWildcardClick);
        Node.Active = false;
    }

    public void Button_OnWildConfirmSwap()
    {
        // The album is taken in the same test because the request needs its id.
        if (parentView.albumView.CheckForEndOfAlbum() || parentView.albumView.Model is not { } album)
            return;
        Host.Raise(Controller.PlayWildcardClick);
        // Stays off until the next UpdateView, so that a second press can't send the same wild
        // card while the answer is on its way.
        confirmButton.Reacts = false;
        CardGamesCollectiblesController.Instance.SwapWildcard(card.id, setId, wildcard.id, album.id, swapped: () =>
        {
            // The popup may have been hidden or destroyed before the answer came, and then there
            // is nothing left to animate.
            if (!this.IsAlive() || !Node.IsActive)
                return;
            Host.Raise(Controller.StopWildcardMusicLoop);
            confirmButton.Node.Active = exitButton.Node.Active = false;
            ShowCard(swapCardAnimation);
            parentView.CloseWildCardPopup();
            m_animation.Active = true;
            Run(FlyToLocation());
        });
    }

    /// <summary>The wild card turns into the chosen one, which flies to its place in the set.</summary>
    public IEnumerator FlyToLocation()
    {
        IsSwapping = true;
        m_bg.Active = m_popup.Active = false;
        m_animation.Get<Animator>()!.Play("swap");
        Host.Raise(Controller.PlayWildcardSpin);
        yield return Wait.Seconds(SpinSeconds);
        Host.Raise(Controller.PlayWildcardWhoosh);
        yield return Wait.Seconds(WhooshSeconds);
        var flying = swapCardAnimation.Node;
        // If the set on view doesn't show the card, it doesn't fly, but the waits and the ending
        // stay the same.
        if (Array.Find(parentView.setView.cardViews, view => view.Model?.id == card.id) is { } place)
        {
            flying.FlyTo(place.Node.ToCanvas(place.Node.Size / 2), _packFlySpeed, Ease.Sine.In);
            flying.ScaleTo(1, _packFlySpeed, Ease.Sine.In);
        }
        // The flight runs beside this routine, so the wait lets it land before the position is
        // reset.
        yield return Wait.Seconds(LandingSeconds);
        // The next swap uses the same node, which must not start from where this card landed.
        flying.Position = default;
        m_animation.Active = false;
        m_bg.Active = m_popup.Active = true;
        // Refreshed only after the landing, so that the set doesn't show the new card before the
        // flying one arrives.
        parentView.setView.UpdateSetView(null, changePage: false, makeSound: false);
        if (parentView.HasCompletedSetsEnqueued())
            parentView.setView.SetCompletedView(true);
        parentView.CheckForCompletedPopups();
        IsSwapping = false;
        Host.Raise(Controller.ReturnLobbyMusic);
        parentView.CloseWildCardPopup();
        // Hiding comes last because routines end while their node is hidden, so no wait could
        // follow it.
        Node.Active = false;
    }

    protected override void OnCreated()
    {
        confirmButton.Clicked += Button_OnWildConfirmSwap;
        exitButton.Clicked += Button_OnWildConfirmCancel;
    }

    private void ShowCard(CollectiblesCardItemView view) => view.Init(card, m_setModelID, parentView, showCardBoom: false, setPage: null, wildcard: null, wildIndex: 0);
}
