using Engine;

namespace common;

/// <summary>Makes one callback of the back key. Whoever is on top adds itself and takes itself away again.</summary>
public sealed class AndroidBackButtonListener : Component
{
    private bool backButtonClosing;
    private LocalDataController? settings;

    public static AndroidBackButtonListener Instance => Singles.Get<AndroidBackButtonListener>();

    /// <summary>Everybody registered when the key goes down is called, in the order in which they came.</summary>
    public Action? BackButtonClicked { get; set; }

    protected override void OnCreated() => Singles.First(this);

    protected override void OnStarted()
    {
        settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(ReadSettings);
        Host.Input.HandleBack(this, TakeBackKey);
    }

    protected override void OnDestroyed() => settings?.RemoveRemoteSettingsLoadedListener(ReadSettings);

    private void ReadSettings() => backButtonClosing = settings!.GetSettingAsBool("BackButtonClosing", true);

    private bool TakeBackKey()
    {
        LoggerController.Write("Back button click detected");
        if (!backButtonClosing || BackButtonClicked == null)
            return false;
        // Whoever closes takes itself off; the key is used up all the same.
        Host.Raise(BackButtonClicked);
        return true;
    }
}
