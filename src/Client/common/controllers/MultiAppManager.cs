using Engine;
using rummy;

namespace common;

/// <summary>Which of the brands is running, and where its files lie on the content host.</summary>
public static class MultiAppManager
{
    public enum App { None = 0, Kavrels = 1, Brisko = 2, Tessora = 3 }

    private static readonly PerHost<AppModel?> appModel = new();

    public static AppModel? AppModel => appModel.Value;

    public static AppModel? GetAppModel() => appModel.Value;

    public static void SetAppModel(AppModel model) => appModel.Value = model;

    public static App GetApp() => AppModel?.DBParameter switch
    {
        1 => App.Kavrels,
        2 => App.Brisko,
        7 => App.Tessora,
        _ => App.None,
    };

    public static string GetCDNWithBaseURL(string baseURL) =>
        AppModel is { CDNFolder: { Length: > 0 } folder } ? $"{folder}/{baseURL}" : baseURL;
}
