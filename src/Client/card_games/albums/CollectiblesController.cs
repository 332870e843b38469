using Engine;

namespace common.collectibles;

/// <summary>
/// The rules of the albums without requests and popups: answers the views' questions, brings the server's results into the
/// model, and hands them to the album's screen. What the screen puts off until its movements are over is done here if it goes before.
/// </summary>
public sealed partial class CollectiblesController(ICollectiblesController iCollectibles)
{
    /// <summary>Stands for the album that was opened last.</summary>
    private const int LastAlbum = -1;

    /// <summary>Raised by the views when a pack, or a wild card, has been shown to its end: its id, and whether it was a wild card.</summary>
    public Action<int, bool>? OnOpenPackComplete { get; set; }

    // The views raise these, and the game plays their sounds.
    public Action? PlayWildcardSpin { get; set; }
    public Action? PlayWildcardWhoosh { get; set; }
    public Action? PlayWildcardClick { get; set; }
    public Action? PlayWildcardIntroGlitter { get; set; }
    public Action? PlayWildcardMusicLoop { get; set; }
    public Action? StopWildcardMusicLoop { get; set; }
    public Action? ReturnLobbyMusic { get; set; }

    /// <summary>An album has been chosen from a list. A second tap opens nothing until there is a new list.</summary>
    public bool m_archiveSelectionIdempotence { get; set; }

    public CollectiblesModel collectiblesModel { get; private set; } = new();

    /// <summary>The level from which albums are open; -1 closes them for everybody.</summary>
    public int MinCollectiblesLevel => LocalDataController.instance.GetSettingAsInt("MinCollectiblesLevel", 15);

    /// <summary>The album whose data were fetched last; -1 once the archive has been opened.</summary>
    public int LastOpenAlbumId { get; set; }

    /// <summary>The live album.</summary>
    public CollectiblesAlbumModel? albumModel => GetCurrentAlbum();

    /// <summary>The album on the screen.</summary>
    public CollectiblesAlbumModel? LastOpenedAlbumModel => GetAlbum(LastOpenAlbumId);

    /// <summary>Null while no album is open; one that is closing shows nothing any more.</summary>
    internal static CollectiblesView? Screen => Singles.Find<CollectiblesView>() is { HasLeft: false } screen ? screen : null;

    /// <summary>Returns the album with the highest id. Those from the archive have lower ones.</summary>
    public CollectiblesAlbumModel? GetCurrentAlbum()
    {
        var albums = collectiblesModel.albums;
        var highest = albums.Select(album => album.id).Where(id => id >= 1).DefaultIfEmpty().Max();
        return albums.FindLast(album => album.id == highest && highest >= 1) ?? albums.FirstOrDefault();
    }

    public CollectiblesAlbumModel? GetAlbum(int id) => collectiblesModel.albums.Find(album => album.id == id);

    public CollectiblesSetModel? GetSet(int albumId, int setId) => GetAlbum(albumId)?.GetSet(setId);

    public void SetAlbumPage(int page) => LastOpenedAlbumModel?.SetPage(page);

    /// <returns>The kavrels for the next gift, and what it costs.</returns>
    public (int Kavrels, int Threshold) GetGiftsCount() => albumModel is { } album ? (album.disposedKavrels, album.kavrelsThreshold) : default;

    public int GetGiftsNewIndicatorCount() => GetGiftsCount() is var (kavrels, threshold) && kavrels >= threshold ? 1 : 0;

    public int GetPacksNewIndicatorCount() => albumModel?.GetNonJokerPacksCount() ?? 0;

    public int GetJokersNewIndicatorCount() => albumModel?.CountJokers() ?? 0;

    /// <param name="albumId">-1 for the album that was opened last.</param>
    public void OpenAlbum(int albumId)
    {
        if (collectiblesModel.albums.Count > 0)
            iCollectibles.SendGetAlbumDataCommand(albumId == LastAlbum ? LastOpenAlbumId : albumId, AddMode.ShowAndRemove);
    }

    /// <summary>Opens a pack of this rarity, the best one first.</summary>
    /// <param name="answer">Told once whether it was opened.</param>
    /// <param name="album">Null for the live one.</param>
    public void OpenPack(int packRarity, Action<bool>? answer, CollectiblesAlbumModel? album)
    {
        album ??= albumModel;
        album?.SortPacks();
        if (album?.packs.Find(pack => pack.maxRarity == packRarity && !pack.isJoker) is { } pack)
        {
            iCollectibles.SendOpenPackCommand(album.id, pack.id, answer);
            return;
        }
        LoggerController.Error($"OpenPack: packRarity cannot be found. packRarity: {packRarity}");
        answer?.Invoke(false);
    }

    public void OpenGift(int albumId) => iCollectibles.SendOpenGiftCommand(albumId);

    public void WildcardGetDuplicates(int albumId, int packId) => iCollectibles.SendWildcardGetDuplicatesCommand(albumId, packId);

    public void OpenCollectiblesView(CollectiblesAlbumModel album) => iCollectibles.OpenCollectiblesView(album, AddMode.ShowAndRemove);

    public void CloseView() => iCollectibles.CloseView();

    public string GetLocalText(string text) => iCollectibles.GetLocalizedText(text);

    public void PlaySoundClip(string? clip) => iCollectibles.PlaySoundClip(clip);

    public void OpenPacksView() => Screen?.OpenPacksView();

    public void AwardPack(int userId, int gameId, int albumId, CollectiblesPackModel pack)
    {
        if (GetAlbum(albumId) is not { } album)
        {
            LoggerController.Error("AwardPack --> album is null. this should not happen");
            return;
        }
        album.packs.Add(pack);
        iCollectibles.ShowPackAwardedView(userId, gameId, albumId, pack);
    }

    public void ClearAllAlbumsData()
    {
        collectiblesModel.albums = [];
        collectiblesModel.lobbyConfigs = [];
        collectiblesModel = new();
    }

    /// <summary>Queues the prizes that wait, for a screen that has just been opened.</summary>
    public void CheckForCompleted(CollectiblesAlbumModel album)
    {
        foreach (var set in album.sets.Where(set => set.state == "C" && !PrizesUnderWay.Contains((album.id, set.id))))
            QueuePrize(set);
        if (LastOpenedAlbumModel is { state: "C" } last && !PrizesUnderWay.Contains((last.id, null)))
            QueuePrize(last);
    }

    private static void QueuePrize(CollectiblesSetModel set) => Screen?.AddCompletedPopup(new(set.clientAssetIndex, set.id, IsSet: true, set.prizes.CoinsValue));

    private static void QueuePrize(CollectiblesAlbumModel album) => Screen?.AddCompletedPopup(new(0, album.id, IsSet: false, album.AlbumGoods?.CoinsValue ?? 0));
}
