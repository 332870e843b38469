/*
 * Gives framework features one object through which they call the game, either by the static
 * Instance or by one of the narrower interfaces that the class implements. The game derives from
 * it and overrides what it supports. The default bodies mostly end in the NotProvided helpers,
 * which log and hand back a default value instead of throwing, so a feature keeps running but must
 * cope with null, false or zeros. GetContentContainer differs in that it works without an
 * override, from the contentContainers list. OnCreated registers the adapter and so has to run
 * before features ask for it.
 */
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using common.comm;
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.IMS;
using Velmora.Bits.SharedAssets.Utilities;
using Velmora.Bits.SocketNetworking;

namespace Velmora.Bits.SharedAssets;

/// <summary>
/// The one door from framework features to the game, which derives its own adapter from this class. An operation that the game
/// has not overridden logs an error with its name and returns nothing.
/// </summary>
[Element]
public abstract class GameAdapter : Component,
    IPopupGameAdapter, ICommsGameAdapter, IContentContainerGameAdapter, ISoundsGameAdapter, IGeneralGameAdapter, IIMSGameAdapter, IGoodsGameAdapter
{
    /// <summary>
    /// NotProvided fills {0} with the operation's name and passes no other argument, so a further
    /// placeholder such as {1} would make string.Format throw.
    /// </summary>
    public const string NOT_IMPLEMENTED_ERROR = "Velmora Adapter error - the method {0} needs to be overriden in the GameAdapter implementation.";

    /// <summary>
    /// The order matters: GetContentContainer hands out the first entry of the requested type.
    /// </summary>
    public List<VelmoraContentContainerBase> contentContainers = [];

    public static GameAdapter Instance => Singles.Get<GameAdapter>();

    /// <summary>The first adapter stays, also through changes of scene if it is a root; later ones destroy their nodes.</summary>
    protected override void OnCreated()
    {
        // A derived class that overrides OnCreated must call this base method, since the
        // registration happens here.
        if (!Singles.First(this))
            Node.Destroy();
        else if (Node.IsSceneRoot)
            Host.Scenes.Keep(Node);
    }

    public virtual IVelmoraPopupRef? ShowPopup(string? titleText, bool showCloseButton, Rect size, Template content, VelmoraPopupAddMode addMode) =>
        NotProvided<IVelmoraPopupRef>();

    public virtual IVelmoraPopupRef? ShowOverlay(string? titleText, bool showCloseButton, Template content, VelmoraPopupAddMode addMode) =>
        NotProvided<IVelmoraPopupRef>();

    /// <summary>
    /// The default result is null, so callers check the function before they report progress with
    /// it.
    /// </summary>
    public virtual Action<float>? ShowLoading() => NotProvided<Action<float>>();

    public virtual void CloseLoading() => NotProvided();

    public virtual void ShowMessagePopup(string message) => NotProvided();

    public virtual void RegisterCommand(string code, ExecuteDelegate executeDelegate, QueueTypes queueType) => NotProvided();

    public virtual void SendMessage(MMessage message) => NotProvided();

    public virtual void LockCommandQueue(QueueTypes queueType) => NotProvided();

    public virtual void UnlockCommandQueue(QueueTypes queueType) => NotProvided();

    public virtual string? GetLoginToken() => NotProvided<string>();

    public virtual void OnCommsError(string command) => NotProvided();

    /// <summary>
    /// The callback runs before this method returns. OfType also accepts derived classes, so a
    /// request for a base class can be answered with a more specific container that stands earlier
    /// in the list.
    /// </summary>
    public virtual void GetContentContainer<T>(Action<T?>? onContentContainerFetched) where T : VelmoraContentContainerBase =>
        onContentContainerFetched?.Invoke(contentContainers.OfType<T>().FirstOrDefault());

    public virtual string? GetCdnBasePath() => NotProvided<string>();

    public virtual void PlayAudioClip(SoundClip audioClip, bool loop) => NotProvided();

    public virtual void StopAudioClip(SoundClip audioClip) => NotProvided();

    public virtual void PlayAudioClip(string soundName, bool loop) => NotProvided();

    public virtual void StopAudioClip(string soundName) => NotProvided();

    public virtual void Relogin() => NotProvided();

    public virtual void InitializePlayerAvatar(Node playerAvatarObject) => NotProvided();

    /// <summary>
    /// The result is a struct, so the default is not null but a player with ID 0, Level 0, no
    /// nickname and no permission to purchase.
    /// </summary>
    public virtual VelmoraFeatureUserData GetUserData() => NotProvided<VelmoraFeatureUserData>();

    public virtual void HideLobby() => NotProvided();

    public virtual void ShowLobby() => NotProvided();

    // The operations for goods call back in any case, because screens wait for them.
    public virtual void PopulateGoods(VelmoraGoodsList goods, Action<List<Node>?>? callback, string location)
    {
        // Both overloads log the same name, PopulateGoods. The callback then gets null, not an
        // empty list, and must be ready for that.
        NotProvided();
        callback?.Invoke(null);
    }

    public virtual void PopulateGoods(VelmoraGoodsList goods, Node container, Action<List<Node>?>? callback, string location)
    {
        NotProvided();
        callback?.Invoke(null);
    }

    public virtual void OnGoodsClaimed(VelmoraGoodsList goodsList, Node parent, Action? callback)
    {
        // The callback runs synchronously, so a waiting screen goes on although this default
        // credits nothing.
        NotProvided();
        callback?.Invoke();
    }

    public virtual void ReportEvent(string eventName, Dictionary<string, object> eventData, int? eventId = null) => NotProvided();

    public virtual IMSInteractionZone? GetIZone(string iZoneKey) => NotProvided<IMSInteractionZone>();

    /// <summary>
    /// This overload is not part of IIMSGameAdapter and can be reached only through the class. The
    /// callback stands for a successful purchase, so the default leaves it uncalled, unlike those
    /// for goods.
    /// </summary>
    public virtual void BuyPackage(string packageId, Action? onPurchaseSuccessful) => NotProvided();

    public virtual void BuyPackage(IMSInteractionZone iZone, int actionParamIndex, Action? onPurchaseSuccessful) => NotProvided();

    public virtual void ClaimBonus(IMSInteractionZone iZone, int actionParamIndex, Action? onClaimSuccessful) => NotProvided();

    public virtual void TriggerIMSEvent(string eventID, bool deleteAfterTriggering) => NotProvided();

    public virtual void AddIMSEvent(JsonObject imsJsonObject) => NotProvided();

    public virtual bool HasEvent(string eventID) => NotProvided<bool>();

    /// <summary>
    /// The compiler fills in the name of the calling member, so operations have to call this
    /// directly; a helper in between would put its own name in the log.
    /// </summary>
    private void NotProvided([CallerMemberName] string operation = "") => Host.Log.Error(string.Format(NOT_IMPLEMENTED_ERROR, operation));

    /// <summary>
    /// Passes the name on explicitly, because otherwise the log would name this method.
    /// </summary>
    private T? NotProvided<T>([CallerMemberName] string operation = "")
    {
        NotProvided(operation);
        return default;
    }
}
