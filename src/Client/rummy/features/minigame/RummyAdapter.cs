using System.Text.Json.Nodes;
using cardGames;
using cardGames.comm;
using cardGames.models;
using cardGames.views;
using common;
using common.controllers.purchase;
using common.ims;
using common.utils;
using Engine;
using platform;
using rummy.views;
using Velmora.Bits.Minigame;
using Velmora.Bits.Minigame.View;
using Velmora.Bits.SharedAssets;

namespace rummy.controllers;

/// <summary>What the framework's features ask of this game. Its template names the templates that they share.</summary>
public sealed partial class RummyAdapter : GameAdapter
{
    private LoadingAssetPopup? loadingPopupRef;
    private bool isLoadingCancelled;

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    private static User Player => ModelManager.Instance.GetUser()!;

    private static MiniGamesController MiniGame => MiniGamesController.Instance;

    public static AddMode AddModeFromVelmoraPopupAddMode(VelmoraPopupAddMode mode) => mode switch
    {
        VelmoraPopupAddMode.ShowImmediatelyAndRemoveOther => AddMode.ShowAndRemove,
        VelmoraPopupAddMode.ShowImmediatelyAndKeepOther => AddMode.ShowAndKeep,
        _ => AddMode.DontShowIfPopupShown,
    };

    /// <returns>Null if the player has cancelled the loading, or has left the lobby meanwhile.</returns>
    public override IVelmoraPopupRef? ShowOverlay(string? titleText, bool showCloseButton, Template content, VelmoraPopupAddMode addMode)
    {
        if (isLoadingCancelled || BaseAsyncSceneLoader.Instance.CurrentScene != BaseAsyncSceneLoader.ActiveScene.Lobby)
            return null;
        SharedContentContainer? shared = null;
        GetContentContainer<SharedContentContainer>(container => shared = container);
        var wrapper = shared!.OverlayWrapper.Open<RummyVelmoraOverlayWrapper>(Popups.m_popups.Node);
        Popups.AddPopup(wrapper.Node, AddModeFromVelmoraPopupAddMode(addMode));
        wrapper.AddContent(content);
        if (Platform.Current.IsTester)
            wrapper.Node.GetBelow<CheatsView>()?.cheatsButton.Node.Active = true;
        return wrapper;
    }

    public override Action<float>? ShowLoading()
    {
        isLoadingCancelled = false;
        loadingPopupRef = Popups.ShowLoadingAssetPopup(image_url: "", popup_shown: null, close_delegate: null, cancel_delegate: () => isLoadingCancelled = true);
        return loadingPopupRef.GetProgressFunction();
    }

    /// <summary>What was loaded comes next, so the end of this popup is not the end of the last one.</summary>
    public override void CloseLoading()
    {
        if (loadingPopupRef.IsAlive())
            Popups.HidePopup(loadingPopupRef, blockLast: true);
        loadingPopupRef = null;
    }

    /// <summary>A failure needs no message beside the notice that says why nothing works any more.</summary>
    public override void ShowMessagePopup(string message)
    {
        if (!Popups.IsPopupOfTypeGoingToBeShown<DisconnectPopup>())
            PopupTiming.Instance.ShowAnswer(() => Popups.ShowMessagePopup(message, AddMode.ShowAndKeep));
    }

    public override string? GetLoginToken() => CardGamesCommManager.Instance.Rest_Client.Login_token;

    public override void OnCommsError(string command) => LoggerController.Error(command);

    public override string? GetCdnBasePath() => RemoteAssetManager.instance.CdnBase;

    // A clip is the name of a cue in this game, so the operations that take a sound itself stay without a body.
    public override void PlayAudioClip(string soundName, bool loop) => SoundsController.Instance.PlayClip(soundName, loop);

    public override void StopAudioClip(string soundName) => SoundsController.Instance.StopSfxClip(soundName);

    public override void Relogin()
    {
        Popups.HidePopup();
        LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
    }

    public override void InitializePlayerAvatar(Node playerAvatarObject)
    {
        var avatar = playerAvatarObject.GetBelow<MAvatarView>()!;
        avatar.Node.Active = true;
        avatar.SetAvatarModel(Player.GetMAvatar());
        playerAvatarObject.Position = default;
        playerAvatarObject.Scale = new(1);
    }

    public override VelmoraFeatureUserData GetUserData() => new(Player.GetID(), Player.GetLevel());

    /// <summary>Runs an event that is to lead back into the mini-game.</summary>
    public override void TriggerIMSEvent(string eventID, bool deleteAfterTriggering)
    {
        if (!IMSController.Instance.HasEvent(eventID))
        {
            LoggerController.Warning($"The server has sent no event '{eventID}' for the mini-game, which stays open.");
            return;
        }
        if (eventID == MiniGameModel.TRIGGER_INSUFFICIENT_GEMS_BALANCE)
            MiniGame.CloseMiniGame();
        IMSController.Instance.TriggerEvent(eventID, deleteAfterTriggering);
        RummyMiniGameController.Instance.OpenMiniGame();
    }

    /// <summary>The messages lie one level deeper than in the answers that the game reads itself.</summary>
    public override void AddIMSEvent(JsonObject imsJsonObject)
    {
        IMSController.Instance.ParseIMSData(imsJsonObject.Member("ims") as JsonObject, fireChangeEvent: true);
        PurchaseController.Instance.UpdatePurchaser(null);
    }
}
