/*
 * Runs the collectible album's button in the lobby's bar: its place, lock, pictures, countdown,
 * pack count and progress bar. New data goes through OnAlbumDataArrived, where HandleAlbumState
 * settles whether an album runs, nears its end or is over, and ActivateCollectibles then fills in
 * lock, packs and progress. AlbumEnded takes over when the countdown runs out. The data listener
 * is attached in OnCreated, HandleAlbumState also runs on enabling, and settings are read from
 * OnStarted on. FirstAlbum tells the end date, while albumModel supplies the cards, packs and
 * pictures.
 */
using System.Collections;
using System.Globalization;
using cardGames;
using cardGames.collectibles.controllers;
using common;
using common.collectibles;
using common.utils;
using Engine;
using rummy.controllers;

namespace rummy.views;

public sealed partial class LobbyFooterView
{
    private const int NoCollectibles = -1;
    private const long NoEnd = -1;
    private const long AlbumCountdownSeconds = 7 * 24 * 3600;
    private const float DefaultProgressLimit = .6f;
    private const double SecondsBetweenCounts = 3600;

    private float m_albumProgressIndicatorLimit = DefaultProgressLimit;
    private Subscription? packsSubscription;
    private int firstAlbumPlace;

    public LobbyButtonFace album = null!;
    public List<AlbumIcon> m_albumIcons = [];

    /// <summary>The pictures of the button while the album with this id runs or is announced.</summary>
    public sealed class AlbumIcon
    {
        public int Id;
        public string Normal = "";
        public string? Hover;
        public string? Pressed;
    }

    public Node AlbumsHolder => album.Node;

    private static CardGamesCollectiblesController Collectibles => CardGamesCollectiblesController.Instance;
    private static int MinCollectiblesLevel => Collectibles.Basecontroller.MinCollectiblesLevel;
    private static CollectiblesAlbumModel? FirstAlbum => Collectibles.Basecontroller.collectiblesModel.albums.FirstOrDefault();

    /// <summary>Moves the album's button to the middle of those that are shown. Of two middles it takes the one nearer to its place in the template.</summary>
    public void SetAlbumSiblingIndex()
    {
        // From where it stands now, the same buttons could end in another order than after a restart.
        AlbumsHolder.MoveTo(firstAlbumPlace);
        // Each step goes towards the fuller side. Passing a shown button lowers the difference by
        // two and passing a hidden one leaves it, so the loop can't swing back and forth. With 4
        // shown on the left and 1 on the right, one such step gives 3 and 2, and it stops.
        while (true)
        {
            var place = AlbumsHolder.Index;
            var left = allButtonsHolder.Children.Take(place).Count(holder => holder.Active);
            var right = allButtonsHolder.Children.Skip(place + 1).Count(holder => holder.Active);
            if (Math.Abs(left - right) <= 1)
                return;
            AlbumsHolder.MoveTo(left > right ? place - 1 : place + 1);
        }
    }

    public void OnOpenAlbumButtonClicked()
    {
        // The level lock comes before the other cases. A missing album counts as coming soon only
        // when none is being fetched; during a fetch the last case opens the album popup.
        if (Level < MinCollectiblesLevel)
            Popups.ShowContentLocked(MinCollectiblesLevel);
        else if (FirstAlbum == null && !Collectibles.m_duringGetLiveAlbum)
            Popups.ShowAlbumsComingSoonPopup(AddMode.DontShowIfPopupShown, close_delegate: null, showArchiveButton: false);
        else if (CardGamesStateController.Instance.GetShouldShowCollectiblesUnlocked() && FirstAlbum is { } first && HasEnded(first))
            Popups.ShowAlbumsTimesUpPopup(AddMode.DontShowIfPopupShown);
        else
            Collectibles.ShowAlbumPopup(AddMode.ShowAndRemove, CardGamesCollectiblesController.StartingPage.Main);
    }

    /// <summary>Shows the notice of an album's end, if the player is still owed it.</summary>
    public void HandleAlbumsButton()
    {
        if (FirstAlbum is not { } first)
            return;
        var lobby = LobbyController.Instance;
        if (HasEnded(first))
            lobby.SetShouldShowTimesUp(true);
        if (!lobby.GetShouldShowTimesUp() || CardGamesStateController.Instance.ShouldShowAlbumTimesUp() != 1)
            return;
        lobby.SetShouldShowTimesUp(false);
        Popups.ShowAlbumsTimesUpPopup(AddMode.DontShowIfPopupShown);
    }

    /// <summary>
    /// The end second itself counts as over, and so does an endDate of NoEnd, since -1 lies before
    /// the present timestamp.
    /// </summary>
    private static bool HasEnded(CollectiblesAlbumModel model) => model.endDate <= DateUtils.UnixTimestamp();

    private static void ForgetAlbums()
    {
        LobbyController.Instance.HideCollectiblesIndicators();
        Collectibles.AlbumEnded();
    }

    private void CollectibleButtonSetView()
    {
        var settings = Settings;
        settings.AddRemoteSettingsLoadedListener(RefreshCollectibleButtonActivations);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(RefreshCollectibleButtonActivations));
        RefreshCollectibleButtonActivations();
    }

    // The scene loader asks for the albums before the footer starts, and their data may come at once.
    private void ListenToAlbums()
    {
        var collectibles = Collectibles;
        collectibles.OnCollectibleLobbyDataArrived += OnAlbumDataArrived;
        AtEnd(() => collectibles.OnCollectibleLobbyDataArrived -= OnAlbumDataArrived);
    }

    /// <summary>Wild cards expire also while nobody plays, and the game knows the end of those alone that were in the album's last data.</summary>
    private static IEnumerator CountPacksNowAndThen()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenCounts, Clock.Real);
            // The server has counted the packs of a prize that is still being shown.
            yield return Wait.Until(() => !Popups.IsPopupShown && !OverlaysManager.Instance.IsOverlayShown);
            Collectibles.CountPacks();
        }
    }

    // The step that handles the album's state hides the bar that the next one shows.
    private void OnAlbumDataArrived()
    {
        LobbyController.Instance.HandleAlbumStates();
        HandleAlbumState();
        ActivateCollectibles();
        SetFooterWidth();
    }

    private void RefreshCollectibleButtonActivations()
    {
        album.newIndicationImage.Active = Settings.GetSettingAsBool("ShowAlbumNewIndicator", false);
        // The invariant culture reads 0.6 alike on devices that write a decimal comma. Text such
        // as NaN or Infinity parses too, so the limit must also be finite, or the default is used.
        var isNumber = float.TryParse(Settings.GetSetting("AlbumProgressIndicatorLimit", "0.6"), NumberStyles.Float, CultureInfo.InvariantCulture, out var limit);
        m_albumProgressIndicatorLimit = isNumber && float.IsFinite(limit) ? limit : DefaultProgressLimit;
        album.endsInImage.Active = album.IsCountingDown;
        album.endedImage.Active = false;
        album.HideProgress();
        ActivateCollectibles();
    }

    private void ActivateCollectibles()
    {
        // Drops the handler on the earlier album model first, because each pass through ShowAlbum
        // adds one and NewPacksUpdated would otherwise run several times for one change. Lock and
        // count are reset too, since not every branch below sets them.
        packsSubscription?.Dispose();
        album.ShowLock(null);
        album.ShowCount(0);
        if (MinCollectiblesLevel == NoCollectibles || Store.GetUser() == null)
        {
            AnnounceNextAlbum();
        }
        else if (Level < MinCollectiblesLevel)
        {
            album.ShowLock(LobbyButtonFace.LevelText(MinCollectiblesLevel));
            album.comingSoonImage.Active = false;
        }
        else if (Collectibles.Basecontroller.albumModel is not { } current)
        {
            album.HideProgress();
        }
        else if (!HasEnded(FirstAlbum ?? current))
        {
            ShowAlbum(current);
        }
    }

    private void ShowAlbum(CollectiblesAlbumModel current)
    {
        NewPacksUpdated(current.numberOfPacks);
        current.onPacksAmountChanged += NewPacksUpdated;
        packsSubscription = new(this, () => current.onPacksAmountChanged -= NewPacksUpdated);
        if (album.IsCountingDown || current.totalNumberOfCards <= 0)
            return;
        var share = (float)current.collectedNumberOfCards / current.totalNumberOfCards;
        // With the default limit, 45 of 70 cards give a share of about .643, and the bar appears
        // with 64%. The text is cut by whole-number division, so 199 of 200 still reads 99%.
        if (share >= m_albumProgressIndicatorLimit)
            album.ShowProgress(share, $"{100L * current.collectedNumberOfCards / current.totalNumberOfCards}%");
    }

    private void NewPacksUpdated(int numPacks) => album.ShowCount(numPacks);

    private void HandleAlbumState()
    {
        // Stopped first, because several exits below start no new countdown and an old one would
        // still call AlbumEnded.
        album.StopCountdown();
        if (Level < MinCollectiblesLevel)
        {
            ComingSoonNewIcon(announcesNext: false);
            return;
        }
        if (FirstAlbum is not { endDate: not NoEnd } first)
        {
            AnnounceNextAlbum();
            return;
        }
        // Must come before the lines below: without an albumModel it hides the holder and turns
        // the coming-soon picture on, and they undo both.
        ComingSoonNewIcon(announcesNext: false);
        AlbumsHolder.Active = true;
        album.endedImage.Active = false;
        album.comingSoonImage.Active = false;
        album.HideProgress();
        var secondsLeft = first.endDate - DateUtils.UnixTimestamp();
        // An album with 3 days left (259200 seconds) gets the countdown, one with exactly 604800
        // seconds left doesn't yet. At 0 or below the next album is announced and the controller
        // is told of the end.
        if (secondsLeft <= 0)
        {
            AnnounceNextAlbum();
            ForgetAlbums();
        }
        else if (secondsLeft < AlbumCountdownSeconds)
        {
            album.StartCountdown(secondsLeft, " ", AlbumEnded);
        }
    }

    private void AlbumEnded()
    {
        // An open album says so itself. If it was first, it has forgotten the albums already.
        var isTold = FirstAlbum is not { } ended || (CollectiblesController.Screen is { Node.IsActive: true } screen && screen.Model == ended);
        // isTold had to be read before this point, as ForgetAlbums below may leave FirstAlbum
        // empty. AnnounceNextAlbum hides the holder, so the bar's width is worked out after it.
        album.Clear();
        AnnounceNextAlbum();
        album.endsInText.Content = "ENDED";
        album.endedImage.Active = true;
        SetFooterWidth();
        ForgetAlbums();
        if (Node.IsActive && !isTold)
            Popups.ShowAlbumsTimesUpPopup(AddMode.DontShowIfPopupShown);
    }

    private void AnnounceNextAlbum()
    {
        ComingSoonNewIcon(announcesNext: true);
        AlbumsHolder.Active = false;
    }

    private void ComingSoonNewIcon(bool announcesNext)
    {
        if (Collectibles.Basecontroller.albumModel is not { } current)
        {
            album.comingSoonImage.Active = true;
            AlbumsHolder.Active = false;
            return;
        }
        var id = announcesNext ? current.id + 1 : current.id;
        // A nonzero clientAsset decides the pictures alone, whichever album is meant. Without one
        // the id does: for album 12 the key is 12, or 13 when the next is announced.
        var key = current.clientAsset != 0 ? current.clientAsset : id;
        var icon = m_albumIcons.Find(each => each.Id == key);
        // Null when no entry matches; the button then keeps the art it has, as it does for a
        // missing hover or pressed picture.
        Popups.AlbumButtonPictures = icon;
        album.buttonRegIcon.Art = icon?.Normal ?? album.buttonRegIcon.Art;
        album.button.HoverArt = icon?.Hover ?? album.button.HoverArt;
        album.button.PressedArt = icon?.Pressed ?? album.button.PressedArt;
    }
}
