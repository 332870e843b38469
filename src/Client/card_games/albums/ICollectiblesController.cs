using System.Collections;
using common.ims.model;
using Engine;

namespace common.collectibles;

/// <summary>What the rules of the albums need of the game: requests, popups, and a player to credit.</summary>
public interface ICollectiblesController
{
    /// <summary>Fetches an album's data if needed, and opens its screen.</summary>
    void SendGetAlbumDataCommand(int albumId, AddMode addMode);

    /// <param name="answer">Told once whether the pack was opened.</param>
    void SendOpenPackCommand(int albumId, int packId, Action<bool>? answer);

    void SendWildcardGetDuplicatesCommand(int albumId, int packId);

    void SendOpenGiftCommand(int albumId);

    void SendClaimAlbumGoodsCommand(int albumId);

    void SendClaimSetGoodsCommand(int albumId, int setId);

    /// <returns>A routine that the caller waits for, or null.</returns>
    IEnumerator? CollectRewards(IMSGoodsList deltaGoods, Node? coinIcon);

    void OpenCollectiblesView(CollectiblesAlbumModel album, AddMode addMode);

    void CloseView();

    string GetLocalizedText(string text);

    /// <param name="clip">The name of a cue.</param>
    void PlaySoundClip(string? clip);

    void ShowPackAwardedView(int userId, int gameId, int albumId, CollectiblesPackModel pack);

    /// <summary>Marks a set of the album on the screen, or that album itself, as paid.</summary>
    void PrizeCollected(bool isSet, int id);
}
