using common.controllers;
using Engine;
using platform;

namespace common;

/// <summary>Starts the push service for the running brand, and takes its notifications.</summary>
public abstract class PushNotificator : Component
{
    public IPushService Service { get; set; } = null!;

    /// <summary>The token by which the service reaches this device; empty until it has one.</summary>
    public string m_pushToken { get; private set; } = "";

    protected override void OnStarted()
    {
        LoggerController.Write("PushNotificator initializing...");
        Service.Opened += HandleNotificationOpened;
        Service.ReceivedInForeground += HandleNotificationReceived;
        Service.TokenReceived += OnIdsAvailable;
        AtEnd(() =>
        {
            Service.Opened -= HandleNotificationOpened;
            Service.ReceivedInForeground -= HandleNotificationReceived;
            Service.TokenReceived -= OnIdsAvailable;
        });
        Service.Start(MultiAppManager.AppModel?.IDS.PushAppId ?? "");
    }

    /// <summary>The parameters of the notification's address count at the next login.</summary>
    private void HandleNotificationOpened(PushNotification result)
    {
        LoggerController.Write("Push HandleNotificationOpened. Result param: " + result);
        if (result.LaunchUrl == "")
            return;
        LoggerController.Write("Got Launch URL from notification: " + result.LaunchUrl);
        ExternalParamsManager.Instance.InitParamsWithPushUrl(result.LaunchUrl);
    }

    /// <summary>Who plays needs no invitation to play.</summary>
    private void HandleNotificationReceived(PushNotification notification)
    {
        Service.ClearShown();
        LoggerController.Write("Push Received push notification: \n" + notification.RawPayload);
    }

    private void OnIdsAvailable(string token)
    {
        m_pushToken = token;
        LoggerController.Write("Push Received push token: " + token);
        TrackingManager.Instance.RegisterUninstallToken(token);
    }
}
