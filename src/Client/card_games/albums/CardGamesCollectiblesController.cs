using cardGames.collectibles.models;
using common;
using common.collectibles;
using common.models;
using Engine;

namespace cardGames.collectibles.controllers;

public class CardGamesCollectiblesController : Component
{
    public static CardGamesCollectiblesController Instance => Singles.Get<CardGamesCollectiblesController>();

    /// <summary>The album that the player looks at.</summary>
    public CollectiblesAlbumModel? albumModel { get; set; }

    /// <summary>Set when the player cancels the download of an album; the step that gives up clears it.</summary>
    public bool m_albumLoadCanceled { get; set; }

    /// <summary>The packs that are promised for the running match; null until the server has answered.</summary>
    public List<StartGameData>? m_startGameDatas { get; set; }

    public string? m_lastBundleName { get; set; }

    /// <summary>The names of the pictures that <see cref="DownloadSpritesForSetsAndCards"/> has loaded.</summary>
    public List<string> CardArtList { get; } = [];
    public List<string> SetIconSpriteList { get; } = [];

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Loads the pictures of an album. It must end in at least one of its two callbacks, or the progress popup stays.</summary>
    /// <param name="action">Gets <paramref name="obj"/> once the pictures are there, or null after a failure.</param>
    /// <param name="unloadFirstBundle">Gives up the album's screen.</param>
    public void DownloadSpritesForSetsAndCards(int clientAssetId, Action<Template?> action, Template obj, Action unloadFirstBundle)
    {
        NotBuilt.Yet();
        action(obj);
    }

    public void ShowLoadFailure() => PopupManager.Instance.ShowGenericPopup(AddMode.ShowAndKeep, "Whoops", "Something went wrong.\n Please try again later.",
        subTitleText: null, regularButtonText: null, regularAction: null, ctaBtnText: "OK", ctaAction: null, quitBtnText: null, quitAction: null);

    public void NewPacksAdded(int count) => NotBuilt.Yet();

    /// <summary>What the tables give for the album, by their filters.</summary>
    public List<CollectiblesConfigModelDefliterEdition>? LobbyconfigFilter => NotBuilt.YetReturns<List<CollectiblesConfigModelDefliterEdition>?>(null);

    public bool IsLiveAlbumOpenToUser => NotBuilt.YetReturns(false);

    public CollectiblesController Basecontroller { get; } = new();

    public event Action? OnCollectibleLobbyDataArrived;

    public enum StartingPage { Main, Info, Inventory, Gift, WildCard }

    public void FireLobbyDataArrived() => Host.Raise(OnCollectibleLobbyDataArrived);

    public void ShowAlbumPopup(AddMode addMode, StartingPage startingPage) => NotBuilt.Yet();

    public void OnLobbyShown() => NotBuilt.Yet();
}
