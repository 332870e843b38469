using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models;
using common;
using common.comm;
using common.utils;
using Engine;

namespace cardGames;

/// <summary>
/// Small facts about a player that are to be the same on all devices. Reads answer from a copy that each login loads;
/// changes are in the copy at once and go to the server.
/// </summary>
public sealed class ServerPlayerStateController : Component
{
    private static readonly JsonSerializerOptions records = new() { IncludeFields = true };

    /// <summary>The server's names; other keys have the same name there.</summary>
    private static readonly Dictionary<string, string> minificationDictionary = new()
    {
        ["Table_Unlock"] = "tU",
        ["World_Unlock_Key"] = "wU",
        ["Match_Item_Unlock_Key"] = "mIu",
        ["ShouldShowMissionUnlockOverlay"] = "mU",
        ["Should_Show_Leaderboards_Unlocked"] = "lU",
        ["Should_Show_Contests_Unlocked"] = "ctU",
        ["piggyUnlocked"] = "pU",
        ["collectiblesUnlocked"] = "clU",
        ["Was_Kavrels_FTUE_Shown"] = "sFt",
        ["questsUnlocked"] = "qU",
        ["DailyMission_FTUE_Shown"] = "dmF",
        ["Topical_FTUE_Shown"] = "tF",
        ["GemsBalance"] = "gB",
    };

    private readonly Dictionary<string, JsonNode?> copy = [];

    /// <summary>The keys whose changes are still on their way to the server, once for each change. There the copy is right, and the server isn't.</summary>
    private readonly List<string> unconfirmed = [];

    private int copyOf;

    public static ServerPlayerStateController Instance => Singles.Get<ServerPlayerStateController>();

    private static int UserId => ModelManager.Instance.GetUser()?.GetID() ?? 0;

    private static CommManagerJava Server => CommManagerJava.Instance;

    /// <summary>Belongs to one player: another one begins with an empty copy.</summary>
    private Dictionary<string, JsonNode?> playerState
    {
        get
        {
            if (copyOf != UserId)
            {
                copy.Clear();
                unconfirmed.Clear();
            }
            copyOf = UserId;
            return copy;
        }
    }

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            LogError("Duplicated singleton");
    }

    /// <summary>Loads everything that the server keeps.</summary>
    /// <param name="onGetAll">Called when the load has ended, however it did.</param>
    public void GetAll(Action? onGetAll)
    {
        if (!ModelManager.IsUserIDSet())
        {
            LogError("trying to access Remote player prefs before Login");
            onGetAll?.Invoke();
            return;
        }
        var player = UserId;
        if (!Try("GetAll Request Failed: ", Ask))
            onGetAll?.Invoke();

        void Ask() => Server.GetAllClientCache(player, (success, answer, _) =>
        {
            Try("GetAll Response Failed: ", () => TakeAll(success, answer, player));
            // A lost answer comes later, and nobody waits for it any more.
            var done = onGetAll;
            onGetAll = null;
            done?.Invoke();
        });
    }

    public int GetInt(string key, int defaultValue) => Get(key, typeof(int), defaultValue).AsInt();

    public string GetString(string key, string defaultValue) => Get(key, typeof(string), defaultValue)?.ToString() ?? "";

    public float GetFloat(string key, float defaultValue) => (float)Get(key, typeof(float), defaultValue).AsDouble();

    /// <param name="type">int, float or string: how an older version of the game kept the value on the device. It moves to the server then.</param>
    public JsonNode? Get(string key, Type type, JsonNode? defaultValue)
    {
        Log("Get " + key);
        if (playerState.TryGetValue(key, out var value))
            return value;
        if (!ModelManager.IsUserIDSet())
            return defaultValue;
        var local = KeyOnDevice(key);
        if (!Host.Preferences.Has(local))
        {
            Log($"Couldnt find {key} on server and {local} on local");
            return defaultValue;
        }
        Log("Get Local Value And Update Server " + key);
        value = ReadFromDevice(local, type);
        Set(key, value, () => Host.Preferences.Delete(local));
        return value;
    }

    public void Set(string key, int value, Action? onSet = null) => Set(key, JsonValue.Create(value), onSet);

    public void Set(string key, string value, Action? onSet = null) => Set(key, JsonValue.Create(value), onSet);

    public void Set(string key, float value, Action? onSet = null) => Set(key, JsonValue.Create(value), onSet);

    /// <param name="onSet">Called when the server has confirmed it, and not at all if it holds this value already.</param>
    public void Set(string key, JsonNode? value, Action? onSet = null)
    {
        Log($"Set ({key},{value?.ToJsonString()})");
        if (!CanWrite(key))
            return;
        if (playerState.TryGetValue(key, out var held) && held?.ToJsonString() == value?.ToJsonString())
        {
            Log("Server has the same value");
            return;
        }
        playerState[key] = value;
        Write(key, onSet);
    }

    /// <param name="onDelete">Called when the server has confirmed it.</param>
    public void DeleteKey(string key, Action? onDelete = null)
    {
        if (!CanWrite(key))
            return;
        if (playerState.Remove(key))
        {
            Write(key, onDelete);
            return;
        }
        Log("Deleting local key " + key);
        Host.Preferences.Delete(KeyOnDevice(key));
    }

    /// <summary>One after another, so that a failure leaves the rest.</summary>
    public void DeleteAll()
    {
        if (playerState.Count > 0)
            DeleteKey(playerState.Keys.First(), DeleteAll);
    }

    /// <returns>None when there is no such list.</returns>
    public List<T>? GetListData<T>(string key)
    {
        var text = GetString(key, "");
        return text == "" ? null : JsonSerializer.Deserialize<List<T>>(text, records);
    }

    public void SaveListData<T>(string key, List<T> data) => Set(key, JsonSerializer.Serialize(data, records));

    /// <summary>
    /// Tells the server what the copy has under this key, or that it has nothing there. Whoever changes it next finds his value in the copy and sends nothing, so
    /// a lost request goes out again, with what the copy has by then.
    /// </summary>
    private void Write(string key, Action? done, int losses = 0)
    {
        var player = UserId;
        if (losses == 0)
            unconfirmed.Add(key);
        var isSet = playerState.TryGetValue(key, out var value);
        if (isSet)
            Server.SetClientCache(UserId, KeyOnServer(key), value, (success, _, reason) => End(success, reason, "Set Success", "setting client cache failed"));
        else
            Server.DeleteKeyClientCache(UserId, KeyOnServer(key), (success, _, reason) => End(success, reason, "Delete data Success", "Deleting client cache data failed"));

        void End(bool success, NoAnswer? reason, string succeeded, string failed)
        {
            // Also if a new login has ended the request: the same player may have come back.
            if (reason != null)
            {
                Delay(GrowingPause.After(losses + 1), TryAgain, Clock.Real);
                return;
            }
            if (player == UserId)
                unconfirmed.Remove(key);
            if (success)
            {
                Log(succeeded);
                // An older change that was lost at first has arrived after a newer one.
                if (player == UserId && !unconfirmed.Contains(key) && !IsInCopy())
                    Write(key, done: null);
                done?.Invoke();
            }
            else
            {
                LogError(failed);
            }
        }

        bool IsInCopy() => playerState.TryGetValue(key, out var now) == isSet && now?.ToJsonString() == value?.ToJsonString();

        void TryAgain()
        {
            if (player == UserId)
                Write(key, done, losses + 1);
        }
    }

    private void TakeAll(bool success, JsonNode? answer, int player)
    {
        if (!success)
        {
            LogError("getting all client cache failed");
            return;
        }
        Log("getting all client cache success");
        if (player != UserId)
            return;
        var cached = answer.Object("cachedData");
        foreach (var key in playerState.Keys.Except(unconfirmed).ToList())
            playerState.Remove(key);
        var loaded = new HashSet<string>();
        foreach (var (name, value) in cached)
        {
            var key = minificationDictionary.FirstOrDefault(entry => entry.Value == name).Key ?? name;
            if (!loaded.Add(key))
                LogError("Duplicated keys in the server");
            else if (!unconfirmed.Contains(key))
                playerState[key] = value;
        }
    }

    private JsonNode? ReadFromDevice(string key, Type type) =>
        type == typeof(string) ? Host.Preferences.GetText(key)
        : type == typeof(int) ? Host.Preferences.GetInt(key)
        : type == typeof(float) ? Host.Preferences.GetFloat(key)
        : null;

    private static bool CanWrite(string key)
    {
        if (!ModelManager.IsUserIDSet())
            LogError("trying to access Remote player prefs before Login is finished");
        else if (key.IsNullOrEmpty())
            LogError("Trying to update data with an empty key");
        else
            return true;
        return false;
    }

    private static bool Try(string what, Action load)
    {
        try
        {
            load();
            return true;
        }
        catch (Exception e)
        {
            LogError(what + e.Message);
            LoggerController.Instance.SendLogDataToServer("GetAllFailed", "Get all parse failed", true);
            return false;
        }
    }

    private static string KeyOnServer(string key) => minificationDictionary.GetValueOrDefault(key, key);

    private static string KeyOnDevice(string key) => $"{UserId}_{key}";

    private static void Log(string text) => LoggerController.Write("ServerPlayerStateController - " + text);

    private static void LogError(string text) => LoggerController.Error("ServerPlayerStateController - " + text);
}
