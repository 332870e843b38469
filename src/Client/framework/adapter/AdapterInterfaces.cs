using System.Text.Json.Nodes;
using common.comm;
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.IMS;
using Velmora.Bits.SharedAssets.Utilities;
using Velmora.Bits.SocketNetworking;

namespace Velmora.Bits.SharedAssets;

// What framework features ask of the game, in groups, so that a feature can be handed only what it needs.

public interface IPopupGameAdapter
{
    IVelmoraPopupRef? ShowPopup(string? titleText, bool showCloseButton, Rect size, Template content, VelmoraPopupAddMode addMode);

    IVelmoraPopupRef? ShowOverlay(string? titleText, bool showCloseButton, Template content, VelmoraPopupAddMode addMode);

    /// <returns>A function that takes the progress, from 0 to 1.</returns>
    Action<float>? ShowLoading();

    void CloseLoading();

    void ShowMessagePopup(string message);
}

public interface ICommsGameAdapter
{
    void RegisterCommand(string code, ExecuteDelegate executeDelegate, QueueTypes queueType);

    void SendMessage(MMessage message);

    void LockCommandQueue(QueueTypes queueType);

    void UnlockCommandQueue(QueueTypes queueType);

    void OnCommsError(string command);
}

public interface IContentContainerGameAdapter
{
    /// <param name="onContentContainerFetched">Gets null if the game has no such container.</param>
    void GetContentContainer<T>(Action<T?>? onContentContainerFetched) where T : VelmoraContentContainerBase;
}

public interface ISoundsGameAdapter
{
    void PlayAudioClip(SoundClip audioClip, bool loop);

    void PlayAudioClip(string soundName, bool loop);

    void StopAudioClip(SoundClip audioClip);

    void StopAudioClip(string soundName);
}

public interface IGeneralGameAdapter
{
    string? GetLoginToken();

    /// <summary>The base address of the content host.</summary>
    string? GetCdnBasePath();

    void Relogin();

    void InitializePlayerAvatar(Node playerAvatarObject);

    VelmoraFeatureUserData GetUserData();

    void HideLobby();

    void ShowLobby();

    void ReportEvent(string eventName, Dictionary<string, object> eventData, int? eventId = null);
}

public interface IIMSGameAdapter
{
    IMSInteractionZone? GetIZone(string iZoneKey);

    void BuyPackage(IMSInteractionZone iZone, int actionParamIndex, Action? onPurchaseSuccessful);

    void ClaimBonus(IMSInteractionZone iZone, int actionParamIndex, Action? onClaimSuccessful);

    void TriggerIMSEvent(string eventID, bool deleteAfterTriggering);

    void AddIMSEvent(JsonObject imsJsonObject);

    bool HasEvent(string eventID);
}

public interface IGoodsGameAdapter
{
    /// <summary>Makes a view for each good; the callback gets them and puts them in place.</summary>
    void PopulateGoods(VelmoraGoodsList goods, Action<List<Node>?>? callback, string location);

    void PopulateGoods(VelmoraGoodsList goods, Node container, Action<List<Node>?>? callback, string location);

    /// <summary>Credits the goods, whose views lie below <paramref name="parent"/>, and calls back when that is done.</summary>
    void OnGoodsClaimed(VelmoraGoodsList goodsList, Node parent, Action? callback);
}
