using System.Text.Json.Nodes;
using cardGames.collectibles.models;
using cardGames.collectibles.views;
using cardGames.comm;
using cardGames.models;
using common;
using common.collectibles;
using common.comm;
using common.utils;
using Engine;
using rummy.controllers;

namespace cardGames.collectibles.controllers;

/// <summary>
/// The game's side of the albums: fetches the list and the albums' data, opens their screen, and introduces the first one.
/// The requests of the screen and the downloads stand in files of their own.
/// </summary>
public partial class CardGamesCollectiblesController : Component, ICollectiblesController
{
    /// <summary>The opening that waits for the list of albums, or for data that were asked for by an open album.</summary>
    private Action? m_canShowPopup;

    private StartingPage m_startingPage;
    private bool waitingForAlbumDataResponse;

    /// <summary>The data on their way only bring an open album up to date.</summary>
    private bool isUpdatingScreen;

    /// <summary>The next opening fetches the album's data, because they have changed or a request has failed.</summary>
    private bool m_shouldRefreshAlbumData = true;

    /// <summary>Rises with each pack that is won, and with each request to open one. What the server has counted before says nothing then.</summary>
    private int packChanges;

    /// <summary>Counts the answers with an album's data.</summary>
    private int albumReads;

    private bool inFTUEmode;

    private Engine.Timer? fetchOfNext;

    /// <summary>How often in a row the list's album was over.</summary>
    private int timesOver;

    public enum StartingPage { Main, Info, Inventory, Gift, WildCard }

    public static CardGamesCollectiblesController Instance => Singles.Get<CardGamesCollectiblesController>();

    /// <summary>Raised whenever the list or an album's data have changed the model.</summary>
    public event Action? OnCollectibleLobbyDataArrived;

    public event Action? OnAlbumDataRefreshed;

    public event Action? OnAlbumEnded;

    public CollectiblesController Basecontroller { get; private set; } = null!;

    /// <summary>The packs that are promised for the running match; null until the server has answered.</summary>
    public List<StartGameData>? m_startGameDatas { get; set; }

    /// <summary>Closing the album forgets all albums. Nothing sets it: the footer would lose its button.</summary>
    public bool AlbumOpenedForArchive { get; set; }

    /// <summary>The lobby announces once that earlier albums will come back.</summary>
    public bool m_reactivationNotShown { get; set; }

    public bool ArchiveSelectionIdempotence { get => Basecontroller.m_archiveSelectionIdempotence; set => Basecontroller.m_archiveSelectionIdempotence = value; }

    public bool IsLiveAlbumOpenToUser =>
        Basecontroller.MinCollectiblesLevel != -1 && ModelManager.Instance.GetUser()?.GetLevel() >= Basecontroller.MinCollectiblesLevel;

    /// <summary>The player's packs wait until he has reached the level of the albums.</summary>
    public bool IsBelowLevel => ModelManager.Instance.GetUser()?.GetLevel() < Basecontroller.MinCollectiblesLevel;

    /// <summary>The list of albums is on its way.</summary>
    public bool m_duringGetLiveAlbum { get; private set; }

    private static CardGamesModelParser Parser => CardGamesCommManager.Parser;

    private static CommManagerJava Comm => CommManagerJava.Instance;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static CardGamesStateController Flags => CardGamesStateController.Instance;

    private static CollectiblesView? Screen => CollectiblesController.Screen;

    private CollectiblesModel Model => Basecontroller.collectiblesModel;

    protected override void OnCreated()
    {
        Singles.First(this);
        // Other components ask for the albums before this one has started.
        Basecontroller = new(this);
    }

    protected override void OnStarted()
    {
        var sounds = CardGamesSoundsController.Instance;
        Basecontroller.PlayWildcardSpin += sounds.SpinWildcard;
        Basecontroller.PlayWildcardWhoosh += sounds.WildcardWhoosh;
        Basecontroller.PlayWildcardClick += sounds.WildcardSwapClick;
        Basecontroller.PlayWildcardIntroGlitter += sounds.WildcardSwapIntro;
        Basecontroller.PlayWildcardMusicLoop += sounds.StartWildcardSwapMusic;
        Basecontroller.StopWildcardMusicLoop += sounds.StopWildcardSwapMusicNoBG;
        Basecontroller.ReturnLobbyMusic += sounds.StopWildcardSwapMusicStartBG;
    }

    /// <summary>Called after a login, and on each return to the lobby.</summary>
    public virtual void OnLobbyShown()
    {
        if (IsBelowLevel)
        {
            Flags.SetShouldShowCollectiblesUnlocked();
            return;
        }
        if (IsLiveAlbumOpenToUser)
            GetLiveAlbums(ShowCollectiblesFlow);
        if (!m_reactivationNotShown)
            return;
        m_reactivationNotShown = false;
        Popups.ShowAlbumsComingSoonPopup(AddMode.DontShowIfPopupShown, close_delegate: null, showArchiveButton: true);
    }

    /// <summary>Says that the albums have opened, and leads whoever has no card yet to his first one.</summary>
    public virtual void ShowCollectiblesFlow()
    {
        if (Model.albums is not [var album, ..] || album.isAlbumEnded() || !Flags.GetShouldShowCollectiblesUnlocked())
            return;
        // A login through another account asks for the albums twice, and the flag stands until the announcement is closed.
        if (Popups.IsPopupOfTypeGoingToBeShown<CollectiblesUnlockedPopup>())
            return;
        Popups.ShowCollectiblesUnlockedPopup(AddMode.DontShowIfPopupShown, () =>
        {
            Flags.ClearShouldShowCollectiblesUnlocked();
            if (album is not { numberOfPacks: > 0, collectedNumberOfCards: 0 })
                return;
            Flags.SetShowAlbumTimesUp(true);
            ShowIntroduction();
        });
    }

    /// <summary>Shows the announcement and the introduction again, whatever the player has seen.</summary>
    public void DebugShowCollectiblesUnlocked()
    {
        if (Model.albums is [var album, ..] && !album.isAlbumEnded())
            Popups.ShowCollectiblesUnlockedPopup(AddMode.DontShowIfPopupShown, ShowIntroduction);
    }

    /// <summary>Fetches the list of albums, unless it is there.</summary>
    public void GetLiveAlbums(Action? onArrived)
    {
        if (ModelManager.Instance.IsBlockMeta() || Model.albums.Count > 0)
        {
            onArrived?.Invoke();
            return;
        }
        m_duringGetLiveAlbum = true;
        Comm.SendRequest(Comm.GetActiveAlbums(Take, shouldSendRequest: false) with { Tries = Tries.UntilAnswered });

        void Take(bool success, JsonNode? answer, NoAnswer? reason)
        {
            m_duringGetLiveAlbum = false;
            var isRead = ParseAlbumListData(success, answer);
            // A lost list says nothing about the albums, and is on its way again.
            m_duringGetLiveAlbum = reason == NoAnswer.Delayed;
            if (isRead)
                onArrived?.Invoke();
        }
    }

    public bool IsAlbumOpenForUser()
    {
        if (IsBelowLevel)
            Flags.SetShouldShowCollectiblesUnlocked();
        return IsLiveAlbumOpenToUser;
    }

    /// <summary>Counts packs that the player has won. They themselves come with the album's next data.</summary>
    public void NewPacksAdded(int count)
    {
        packChanges++;
        if (Basecontroller.GetCurrentAlbum() is not { } album)
            return;
        album.numberOfPacks += count;
        m_shouldRefreshAlbumData = true;
    }

    /// <summary>Takes the number of packs from the server. A game can't know what a match has brought in which it has missed the promises, as after a restart.</summary>
    public void CountPacks()
    {
        // The server has taken it away already.
        Basecontroller.TakeAwayUsedPack();
        if (!IsLiveAlbumOpenToUser || Basecontroller.GetCurrentAlbum() is not { numberOfPacks: var known } album)
            return;
        var changes = packChanges;
        Comm.SendRequest(Comm.GetActiveAlbums(TakeCount, shouldSendRequest: false) with { Tries = Tries.UntilAnswered });

        void TakeCount(bool success, JsonNode? answer, NoAnswer? _)
        {
            if (!Answers.TryRead(success, () => Parser.ParseColleciblesActiveAlbums(answer), out var albums))
                return;
            if (packChanges != changes || album.numberOfPacks != known)
            {
                CountPacks();
                return;
            }
            if (albums.Find(each => each.id == album.id) is not { numberOfPacks: var count } || count == known)
                return;
            album.numberOfPacks = count;
            m_shouldRefreshAlbumData = true;
        }
    }

    public void SetShouldRefreshAlbumDataTrue() => m_shouldRefreshAlbumData = true;

    /// <summary>Forgets the albums of a season that is over, and fetches those of the next one.</summary>
    public void AlbumEnded()
    {
        Basecontroller.ClearAllAlbumsData();
        Host.Raise(OnAlbumEnded);
        // The server's season may end a little later, and then its answer is the old album once more.
        fetchOfNext?.Cancel();
        fetchOfNext = Delay(GrowingPause.After(++timesOver), () => GetLiveAlbums(ShowCollectiblesFlow), Clock.Real);
    }

    /// <summary>Opens the live album on one of its pages.</summary>
    public void ShowAlbumPopup(AddMode addMode, StartingPage startingPage)
    {
        m_startingPage = startingPage;
        // Until then it waits with the sign, or something else could open by itself in this frame, and be covered in the next.
        OpenLater(Open);
        InvokingUtils.InvokeNextFrame(OpenNow, this);

        void Open()
        {
            m_canShowPopup = null;
            if (m_duringGetLiveAlbum)
                OpenLater(Open);
            else if (Basecontroller.GetCurrentAlbum() is { } album)
                SendGetAlbumDataCommand(album.id, addMode);
            else
                Popups.ShowMessagePopup("Albums are not available right now. Please try again later.", AddMode.ShowAndRemove);
        }
    }

    public void ClearAllNewFlagsFromCards()
    {
        foreach (var card in Basecontroller.GetCurrentAlbum()?.sets.SelectMany(set => set.setCards) ?? [])
            card.isNew = false;
    }

    public void FireLobbyDataArrived() => Host.Raise(OnCollectibleLobbyDataArrived);

    private void ShowIntroduction()
    {
        inFTUEmode = true;
        Popups.ShowCollectiblesLobbyFTUE(AddMode.ShowAndRemove, close_delegate: null);
    }

    /// <summary>Takes the list, and then opens the album that has waited for it. Without a list that opening ends in a message.</summary>
    private bool ParseAlbumListData(bool success, JsonNode? answer)
    {
        var isRead = Answers.TryRead(success, () => (
            Albums: Parser.ParseColleciblesActiveAlbums(answer),
            Earlier: Parser.ParseReactivationAlbums(answer),
            Tables: Parser.ParseCollectiblesLobbyFilterConfig(answer)), out var list);
        if (!isRead)
            LoggerController.Warning("get live albums after login failed");
        else if (list.Albums.Count > 0)
        {
            // The server lists the live album alone. Those that are known stay as they are, because one may be on the screen or on its way there.
            Model.albums = [.. Model.albums.UnionBy(list.Albums, album => album.id).OrderByDescending(album => list.Albums.Exists(each => each.id == album.id))];
            (Model.reactivationAlbums, Model.LobbyconfigFilter) = (list.Earlier, list.Tables);
            timesOver = list.Albums[0].isAlbumEnded() ? timesOver : 0;
        }
        if (isRead)
            FireLobbyDataArrived();
        OpenNow();
        return isRead;
    }

    private void OpenLater(Action opening)
    {
        m_canShowPopup = opening;
        Popups.ShowWaitingIndication(this, true, LongestWaitingSeconds);
    }

    /// <summary>Goes on with the opening that waits, if there is one. The sign has let the player go on after a while, so he may play by now.</summary>
    private void OpenNow()
    {
        if (m_canShowPopup is not { } opening)
            return;
        m_canShowPopup = null;
        Popups.ShowWaitingIndication(this, false);
        if (!PopupTiming.Instance.IsPlayerOccupied)
            opening();
    }
}
