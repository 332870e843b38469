using System.Numerics;
using cardGames;
using cardGames.collectibles.controllers;
using common.utils;
using Engine;

namespace common.collectibles;

/// <summary>The page with all sets of an album, and the time that is left for it.</summary>
[Element]
public sealed class CollectiblesAlbumView : Component
{
    /// <summary>In <see cref="WildcardPick"/> the player chooses the place of a wild card.</summary>
    public enum AlbumState { Default, WildcardPick }

    private const int EmphasisDays = 10;
    private const int SecondsOfDay = 86_400;

    private CollectiblesView? parentView;
    private Routine? timerRoutine;

    /// <summary>One for each set, in their order. The server's albums have no fewer sets.</summary>
    public CollectiblesSetItemView[] setViews = [];
    public Node completed = null!;
    public Text endsInText = null!;
    public Node timePanel = null!;

    /// <summary>Has the place of the prizes, which an album that is over doesn't show. Older screens lack it, and say the same in <see cref="endsInText"/>.</summary>
    public Text? endedText;

    /// <summary>Shown in the last ten days.</summary>
    public Node emphasis = null!;
    public WildCardGlowScript wildGlow = null!;

    public CollectiblesAlbumModel? Model { get; private set; }

    public void Init(CollectiblesAlbumModel album, CollectiblesView screen)
    {
        (Model, parentView) = (album, screen);
        foreach (var tile in setViews)
            tile.Node.Active = false;
    }

    public void UpdateView(CollectiblesPackModel? wildcard, int wildcardIndex)
    {
        if (Model is not { } album || parentView is not { } screen)
            return;
        completed.Active = album.IsCompleted;
        var isPicking = screen.albumState == AlbumState.WildcardPick;
        if (isPicking)
            wildGlow.StartGlow(wildcardIndex);
        else
            wildGlow.EndGlow();
        timePanel.Active = !isPicking;
        if (album.state == "R")
            CollectionPeriodEnded(closeView: false);
        // Each answer with the album's data makes new sets.
        foreach (var (index, (tile, set)) in setViews.Zip(album.sets).Index())
        {
            var isLocked = index >= album.numberOfSets;
            tile.Init(set, screen);
            tile.Node.Active = true;
            tile.UpdateView(isLocked, isLocked ? null : wildcard, isLocked ? 0 : wildcardIndex);
        }
        CheckForEndOfAlbum();
    }

    /// <summary>Starts the countdown anew, or shows that the album's time has passed.</summary>
    /// <returns>True if the album has ended just now, and its screen is closing.</returns>
    public bool CheckForEndOfAlbum()
    {
        if (Model is not { } album)
            return false;
        if (album.isAlbumEnded())
        {
            CollectionPeriodEnded(closeView: false);
            return false;
        }
        var left = album.endDate - DateUtils.UnixTimestamp();
        if (left <= 0)
        {
            CollectionPeriodEnded(closeView: true);
            return true;
        }
        if (album.state == "R" || parentView == null)
            return false;
        // The page may be hidden, and with it its routines; so the countdown belongs to the screen.
        timerRoutine?.Stop();
        var text = parentView.Controller!.GetLocalText("ENDS IN:") + " ";
        timerRoutine = parentView.Run(DateUtils.RunTimer72Format(
            TimeSpan.FromSeconds(left), endsInText, text, () => CollectionPeriodEnded(closeView: true)));
        emphasis.Active = timePanel.Active && left / SecondsOfDay <= EmphasisDays;
        return false;
    }

    /// <param name="closeView">The album has ended while it was open, so its screen goes and says why.</param>
    public void CollectionPeriodEnded(bool closeView)
    {
        timerRoutine?.Stop();
        timePanel.Active = endedText == null;
        endedText?.Node.Active = true;
        (endedText ?? endsInText).Content = "COLLECTION PERIOD HAS ENDED";
        parentView!.HidePacksButton();
        parentView.HideGiftsButton();
        parentView.HideWildCardButton();
        if (!closeView)
            return;
        CardGamesCollectiblesController.Instance.AlbumEnded();
        parentView.Controller!.CloseView();
        CardGamesPopupManager.Instance.ShowGenericPopup(
            AddMode.ShowAndRemove, "WHOOPS!", "The album has already ended…\nDon't worry - another album is coming soon.",
            subTitleText: null, regularButtonText: null, regularAction: null, ctaBtnText: "OK", ctaAction: null, quitBtnText: null, quitAction: null);
    }

    /// <returns>The middle of the set's tile on the canvas; null if no tile shows it.</returns>
    public Vector2? GetSetIconPosition(int setId) =>
        Array.Find(setViews, tile => tile.setId == setId)?.setIcon.Node is { } icon ? icon.ToCanvas(icon.Size / 2) : null;
}
