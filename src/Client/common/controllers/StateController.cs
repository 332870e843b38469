using System.Globalization;
using Engine;
using platform;

namespace common;

/// <summary>The client's identity towards the servers, and the small values that it keeps for the device and for each player on it.</summary>
public class StateController : Component
{
    public const string DEVICE_ID_KEY = "device_id";

    /// <summary>The preference with the effect volume, from 0 to 1, for what is heard before a player is known.</summary>
    public const string AudioForIntro = "AudioForIntro";

    internal const int PlatformCode = 2;
    private const string SIGN_IN_PROVIDER = "sign_in_provider";
    private const string NewUserScheduler = "NewUserScheduler";

    private string m_deviceId = "";
    private string user_id = "";

    public static StateController Instance => Singles.Get<StateController>();

    /// <summary>The device's id for one app's maker, once the platform has told it.</summary>
    public string AndroidAppSetID { get; set; } = "";

    public event Action<int>? OnQAEnvChanged;

    /// <summary>Separates the values of several players on one device.</summary>
    public int User_id { set => user_id = $"{value}_"; }

    protected Preferences Store => Host.Preferences;

    /// <summary>The name of a value that belongs to the player.</summary>
    protected string Own(string name) => user_id + name;

    protected override void OnCreated() => Singles.First(this);

    public void CalcDeviceIdAsync(Action? onDeviceIdReady)
    {
        m_deviceId = Singles.Find<LoginAsUserController>() is { } support && support.IsInLoginAsOtherUSerMode() ? support.GetDeviceId() : FindDeviceId();
        LoggerController.Secrets.Add(m_deviceId);
        onDeviceIdReady?.Invoke();
    }

    private string FindDeviceId()
    {
        var id = Store.GetText(DEVICE_ID_KEY);
        LoggerController.Secrets.Add(id);
        if (id.Length > 0)
        {
            LoggerController.Write("Device id found in player prefs: " + id);
            return id;
        }
        // The id is the guest's only key to the account. A program that is started twice must not make two, of which the file keeps one.
        id = Store.AgreeOn(DEVICE_ID_KEY, "generated-" + Guid.NewGuid().ToString()[..26]);
        LoggerController.Secrets.Add(id);
        LoggerController.Write("Generated device id: " + id);
        return id;
    }

    public string GetDeviceId() => m_deviceId;

    public string GetVendorId() =>
        AndroidAppSetID.Length > 0 ? AndroidAppSetID : Platform.Current.DeviceUniqueIdentifier is var own and not "n/a" ? own : "";

    public int GetPlatformCode() => PlatformCode;

    public string RandomString(int length) => Host.Random.Text(length);

    /// <summary>The user id in other characters, for players to quote to the support.</summary>
    public string GenerateUserHash(int userId) => string.Concat(userId.ToString().Select(digit => char.IsDigit(digit) ? "K7RX2MW9TC"[digit - '0'] : digit));

    public void SaveSettings(int music, int sfx, int notifications)
    {
        Store.SetInt(user_id + "Music", music);
        Store.SetInt(user_id + "SFX", sfx);
        SaveNotifications(notifications);
    }

    public void SaveNotifications(int notifications) => Store.SetInt(user_id + "Notifications", notifications);

    /// <param name="music">From 0 to 1.</param>
    public void SaveMusic(float music) => Store.SetInt(user_id + "Music", ToPercent("SaveMusic: ", music));

    /// <param name="sfx">From 0 to 1.</param>
    public void SaveSFX(float sfx)
    {
        var percent = ToPercent("SaveSFX: ", sfx);
        Store.SetInt(user_id + "SFX", percent);
        Store.SetFloat(AudioForIntro, percent / 100f);
    }

    private static int ToPercent(string what, float volume)
    {
        var percent = (int)(volume * 100);
        LoggerController.Write(what + percent);
        return percent;
    }

    public float GetMusicSetting() => Store.GetInt(user_id + "Music") / 100f;

    public float GetSFXSetting() =>
        user_id.Length == 0 && Store.Has(AudioForIntro) ? Store.GetFloat(AudioForIntro, .6f) : Store.GetInt(user_id + "SFX", 60) / 100f;

    public bool GetNotificationSetting() => Store.GetInt(user_id + "Notifications", 1) == 1;

    public bool GetFakeMultiSetting() => Store.GetInt("FakeMulti", 1) == 1;

    public bool GetVideoTermsAccepted() => Store.GetInt(user_id + "VideoTermsAccepted") == 1;

    public void SetVideoTermsAccepted(bool accepted) => Store.SetInt(user_id + "VideoTermsAccepted", accepted.ToInt());

    public string GetVideoGameState() => Store.GetText("VideoGameState");

    public void SetVideoGameState(string videoGameState) => Store.SetText("VideoGameState", videoGameState);

    public void SetSignedInProvider(string provider) => Store.SetText(SIGN_IN_PROVIDER, provider);

    public string GetSignedInProvider() => Store.GetText(SIGN_IN_PROVIDER);

    public void SetAppleUserValue(string AppleUserKey, string appleUserValue) => Store.SetText(AppleUserKey, appleUserValue);

    public string GetAppleUserValue(string AppleUserKey) => Store.GetText(AppleUserKey);

    public void DeleteAppleUserKey(string AppleUserKey) => Store.Delete(AppleUserKey);

    public void SetNewUserNotificationSettings() => Store.SetText(NewUserScheduler, Host.Time.Now.LocalDateTime.ToString(CultureInfo.InvariantCulture));

    public bool IsNewUserNotificationSeted() => Store.Has(NewUserScheduler);

    /// <summary>The time kept minus now: negative once it has passed.</summary>
    public TimeSpan GetNewUserNotifiicationSettings() => DateTime.Parse(Store.GetText(NewUserScheduler), CultureInfo.InvariantCulture) - Host.Time.Now.LocalDateTime;

    public void StorePurchaseDataByExtId(string externalId, string internalId, string? invoiceId) => StorePurchase("PurchaseDataExtId" + externalId, internalId, invoiceId);

    public (string InternalId, string? InvoiceId) GetPurchaseDataByExtId(string externalId) => GetPurchase("PurchaseDataExtId" + externalId);

    public void DeletePurchaseDataByExtId(string externalId) => Store.Delete(user_id + "PurchaseDataExtId" + externalId);

    public void StorePurchaseDataByTransId(string transId, string internalId, string? invoiceId) => StorePurchase("PurchaseDataTransId" + transId, internalId, invoiceId);

    public (string InternalId, string? InvoiceId) GetPurchaseDataByTransId(string transId) => GetPurchase("PurchaseDataTransId" + transId);

    public void DeletePurchaseDataByTransId(string transId) => Store.Delete(user_id + "PurchaseDataTransId" + transId);

    // Money is under way: what is known of it must survive a crash.
    private void StorePurchase(string key, string internalId, string? invoiceId)
    {
        Store.SetText(user_id + key, $"{internalId},{invoiceId}");
        Store.Flush();
    }

    private (string InternalId, string? InvoiceId) GetPurchase(string key)
    {
        var stored = Store.GetText(user_id + key).Split(',', 2);
        return (stored[0], stored.Length > 1 ? stored[1] : null);
    }

    public void AddSystemNotificationsId(int id, int systemNotifId) =>
        Store.SetText(NotificationsKey(id), GetSystemNotificationsIds(id).Append(systemNotifId).Join(","));

    public List<int> GetSystemNotificationsIds(int id) =>
        [.. Store.GetText(NotificationsKey(id)).Split(',', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];

    public void DeleteSystemNotificationsIds(int id) => Store.Delete(NotificationsKey(id));

    private string NotificationsKey(int id) => $"{user_id}_SystemNotifications_{id}";

    public void SetQAEnvironment(int index)
    {
        Store.SetInt("QA_Env_index", index);
        Host.Raise(OnQAEnvChanged, index);
    }

    public int GetQAEnvironment() => Store.GetInt("QA_Env_index", 3);

    public void StoreUserIntValue(string key, int value, bool incremental) => Store.SetInt(user_id + key, value + (incremental ? ExtractUserIntValue(key) : 0));

    public int ExtractUserIntValue(string key) => Store.GetInt(user_id + key);

    /// <summary>False the first time a player meets this key, true ever after.</summary>
    public bool CheckAndSet(string key)
    {
        if (ExtractUserIntValue(key) == 1)
            return true;
        Store.SetInt(user_id + key, 1);
        return false;
    }
}
