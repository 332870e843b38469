using System.Globalization;
using System.Text.Json.Nodes;
using cardGames;
using cardGames.models;
using common;
using common.comm;
using common.models;
using common.utils;
using rummy.controllers;
using rummy.models;

namespace rummy.comm;

/// <summary>Computer opponents, as two lists of equal length.</summary>
/// <param name="Avatars">JSON texts in the form that a socket message can carry.</param>
public sealed record BotData(List<string> Avatars, List<int> Levels);

/// <summary>What the table's commands share: seats, the list of players, and the computer opponents that the client proposes.</summary>
public static class MultiPlayerUtils
{
    public enum ServerPosition { W = 0, N = 1, E = 2, S = 3 }

    /// <summary>The last game id when there is no game to go back to.</summary>
    public const string NoGame = "0";

    /// <summary>The items of one player's entry in the server's list.</summary>
    public static class Entry
    {
        public const int UserId = 0;
        public const int Name = 1;
        public const int Avatar = 3;
        public const int Level = 4;
        public const int Country = 5;
        public const int Seat = 6;
        public const int State = 7;
        public const int DeckId = 8;
        public const int DeckBack = 9;
        public const int DeckInventoryView = 10;
    }

    private static RummyModelManager Store => RummyModelManager.Instance;

    /// <summary>Seats the players of the server's list at the given table or a new one, which becomes the store's table.</summary>
    /// <returns>False if the list holds the player alone.</returns>
    public static bool GenerateTableAndPlayers(string gameId, CompositeParam players, RummyTable? existingTable)
    {
        var match = (Store.GetActiveMatch() as RummyActiveMatch)?.GetRummyMatch();
        var table = existingTable ?? new RummyTable(RummyTable.GIN_NUM_OF_PLAYERS, match);
        table.Game_id = gameId;
        table.HasRunOutOfTime = false;
        Store.SetTable(table);
        var entries = players.Select(entry => entry).ToList();
        // The player comes first: his seat is what turns the other seats into local ones.
        if (entries.Find(IsOwnEntry) is { } own)
        {
            SeatPlayer(table, own);
            if (entries.Count == 1)
                return false;
        }
        foreach (var entry in entries.Where(entry => !IsOwnEntry(entry)))
            SeatOpponent(table, entry);
        return true;
    }

    /// <summary>Takes the opponents' presence from a snapshot's player entries. The messages that reported its changes may have been lost.</summary>
    public static void RestorePresence(RummyTable table, CompositeParam entries)
    {
        foreach (var entry in entries.Select(entry => entry).Where(entry => !IsOwnEntry(entry)))
            table.GetPlayer(table.ServerToLocalPos(GetServerPosition(entry.GetString(Entry.Seat))))?.UpdateState((PlayerState)entry.GetInt(Entry.State));
    }

    public static bool IsOwnEntry(CompositeParam entry) => entry.GetString(Entry.UserId) == Store.GetUser()!.GetID().ToString(CultureInfo.InvariantCulture);

    public static RummyUser GenerateUser(CompositeParam entry, bool isBot)
    {
        var level = entry.GetInt(Entry.Level);
        var user = new RummyUser();
        user.SetMAvatar(ReadAvatar(entry.GetString(Entry.Avatar), isBot, level));
        user.SetLevel(level, total_xp_in_level: 1, xp_in_level: 0, updateView: true);
        user.SetCountry(entry.GetString(Entry.Country));
        user.SetID(entry.GetInt(Entry.UserId));
        return user;
    }

    /// <summary>Reads an avatar in the form that a socket message can carry.</summary>
    public static MAvatarModel ReadAvatar(string text, bool isBot, int level) =>
        MAvatarController.Instance.DeserializeAvatarData(ParseAvatar(FormatUtils.ConvertJSONChars(text)), isBot, level);

    /// <summary>Reads a seat's name in any letter case, or its number.</summary>
    public static int GetServerPosition(string text) => Enum.TryParse<ServerPosition>(text, ignoreCase: true, out var seat) && Enum.IsDefined(seat)
        ? (int)seat
        : throw new FormatException("illegal server position parsed");

    /// <summary>Whatever is not exactly "N", "E" or "S" is seat 0.</summary>
    public static int TablePosLetterToInt(string text) => text switch { "N" => 1, "E" => 2, "S" => 3, _ => 0 };

    public static string IntToTablePosLetter(int seat) => seat switch { 0 => "W", 1 => "N", 2 => "E", _ => "S" };

    /// <summary>The local seat of a seat letter in a message.</summary>
    public static int LocalSeatOf(this RummyTable table, string letter) => table.ServerToLocalPos(TablePosLetterToInt(letter));

    /// <summary>True if a message with this id belongs to the current table, or there is no table.</summary>
    public static bool CheckGameID(string gameId)
    {
        if (Store.GetTable() is not { } table || table.Game_id == gameId)
            return true;
        LoggerController.Warning($"Wrong Game ID received. Curr game id is {table.Game_id}, message game id is {gameId}");
        return false;
    }

    /// <summary>Reads JSON that comes as a parameter, plain or packed. Returns null for an empty parameter.</summary>
    public static JsonNode? ReadExtraData(string data) => FormatUtils.UnpackExtraData(data) is { Length: > 0 } text ? JsonUtils.Parse(text) : null;

    public static void DeleteLastGameFlag() => Store.LastGameID = NoGame;

    public static BotData GenerateRandomBotData(Match match, int numberOfPlayers)
    {
        var bots = new BotData([], []);
        foreach (var bot in CardGamesLocalDataController.instance.FetchRandomBots(numberOfPlayers))
        {
            var level = GenerateBotLevel(match);
            bots.Avatars.Add(ToAvatarText(MAvatarController.Instance.GenerateMavatarForBot(bot.Nickname, bot.gender, bot.FbID, level)));
            bots.Levels.Add(level);
        }
        return bots;
    }

    /// <summary>A level that suits the buy-in, and at least the table's minimum.</summary>
    public static int GenerateBotLevel(Match match)
    {
        var rows = RummyModelManager.BotLevelsByBuyins;
        var row = rows.FirstOrDefault(row => row.BuyInBelow > match.Buy_in, rows[^1]);
        return Math.Max(Store.Host.Random.Next(row.LowestLevel, row.HighestLevel + 1), match.Min_level);
    }

    public static BotData ReGenerateBotDataFromExisting(IReadOnlyList<User> users) =>
        new([.. users.Select(user => ToAvatarText(user.GetMAvatar()!))], [.. users.Select(user => user.GetLevel())]);

    private static string ToAvatarText(MAvatarModel avatar) =>
        RestEnvelope.Write(MAvatarController.SerializeAvatarData(avatar)).Replace('{', '(').Replace('}', ')').Replace(',', '~');

    /// <summary>Another player's data must not keep this one from a table that he has paid for: what can't be read gets a random avatar.</summary>
    private static JsonNode? ParseAvatar(string text)
    {
        try
        {
            return text == "" ? null : JsonUtils.Parse(text) as JsonObject;
        }
        catch (System.Text.Json.JsonException e)
        {
            LoggerController.Warning($"The opponent's avatar is no JSON and is replaced: {e.Message}");
            return null;
        }
    }

    private static void SeatPlayer(RummyTable table, CompositeParam entry)
    {
        var user = (RummyUser)Store.GetUser()!;
        var player = new RummyPlayer(table, GameController.CLIENT, PlayerState.Connected, user);
        player.OverrideName(entry.GetString(Entry.Name));
        user.SetCountry(entry.GetString(Entry.Country));
        table.Server_to_local_pos = GetServerPosition(entry.GetString(Entry.Seat));
        table.SetPlayer(GameController.CLIENT, player);
    }

    private static void SeatOpponent(RummyTable table, CompositeParam entry)
    {
        var isBot = entry.GetInt(Entry.State) == (int)PlayerState.Bot;
        var serverSeat = GetServerPosition(entry.GetString(Entry.Seat));
        var seat = table.ServerToLocalPos(serverSeat);
        Store.Host.Log.Info("curr_player_server_position " + serverSeat);
        Store.Host.Log.Info("player_pos " + seat);
        var user = GenerateUser(entry, isBot);
        user.DeckModel = new()
        {
            ID = entry.GetString(Entry.DeckId),
            BackPlayerCards = entry.GetString(Entry.DeckBack).Trim('"'),
            InventoryViewAddr = entry.GetString(Entry.DeckInventoryView).Trim('"'),
        };
        var player = new RummyPlayer(table, seat, isBot ? PlayerState.Bot : PlayerState.Connected, user);
        player.OverrideName(string.IsNullOrEmpty(user.Nickname) ? entry.GetString(Entry.Name) : user.Nickname);
        table.SetPlayer(seat, player);
    }
}
