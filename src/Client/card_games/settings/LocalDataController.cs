using common.models;
using Engine;
using platform;
using Velmora.Bits;

namespace common;

/// <summary>The one access point to remote settings. Reads never fail: the caller's default holds instead.</summary>
public sealed class LocalDataController : SingletonBehaviour<LocalDataController>
{
    public const string NON_APPLICABLE = "N/A";

    private readonly List<Action> mExternalRemoteSettingsLoadedListeners = [];
    private ISettingsDataSource dataSource = null!;
    private bool mIsSettingsReported;

    public bool m_show_message_debug = true;

    /// <summary>Whether every socket message is logged.</summary>
    public bool ShowMessageDebug => m_show_message_debug;

    public List<TooltipGoodsData> TooltipGoodsData { get; private set; } = [];

    /// <summary>The success of the load reported last.</summary>
    public bool IsSettingsLoaded { get; private set; }

    /// <summary>Asked for by the loader, so that the settings are on their way before anybody needs one.</summary>
    public void Init()
    {
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // A second one is gone by now and must not fetch.
        if (!this.IsAlive())
            return;
        dataSource = new RemoteConfigSettingsDataSource(Platform.Current.RemoteConfiguration, owner: this, OnSettingsArrived);
    }

    public string GetSetting(string key, string defaultValue, bool getExplicit = false) => dataSource.GetString(key, defaultValue, getExplicit);

    public int GetSettingAsInt(string key, int defaultValue) => dataSource.GetInt(key, defaultValue);

    public bool GetSettingAsBool(string key, bool defaultValue) => dataSource.GetBool(key, defaultValue);

    public double GetDouble(string key, double defaultValue) => dataSource.GetDouble(key, defaultValue);

    public T GetSerializedObject<T>(string key, T defaultValue) => dataSource.GetSerializedObject(key, defaultValue);

    public void UpdateTooltipGoodData(List<TooltipGoodsData> tooltipGoodsDataList) => TooltipGoodsData = tooltipGoodsDataList;

    /// <summary>Tells every listener that the settings are as loaded as they will be, also when the fetch failed or still runs.</summary>
    public void LoadRemoteConfig(Action<bool>? loadCompleted)
    {
        IsSettingsLoaded = false;
        dataSource.LoadRemoteConfig(success =>
        {
            IsSettingsLoaded = success;
            mIsSettingsReported = true;
            TellAll();
            loadCompleted?.Invoke(success);
        });
    }

    /// <summary>A listener that comes after a report is called at once: there may be no other report in this run.</summary>
    public void AddRemoteSettingsLoadedListener(Action? listener)
    {
        if (listener == null)
            return;
        mExternalRemoteSettingsLoadedListeners.Add(listener);
        if (mIsSettingsReported)
            Tell(listener);
    }

    /// <summary>After a slow or failed fetch the listeners have read defaults.</summary>
    private void OnSettingsArrived()
    {
        if (!mIsSettingsReported)
            return;
        IsSettingsLoaded = true;
        TellAll();
    }

    private void TellAll()
    {
        foreach (var listener in mExternalRemoteSettingsLoadedListeners.ToArray())
            Tell(listener);
    }

    private void Tell(Action listener) => Host.Guard(listener, listener.Target, "reading the settings");

    public void RemoveRemoteSettingsLoadedListener(Action listener) => mExternalRemoteSettingsLoadedListeners.Remove(listener);
}
