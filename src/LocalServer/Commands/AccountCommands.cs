using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Who a player is, and what the client needs at the start.</summary>
public static class AccountCommands
{
    private const string DeviceKey = "device:";

    // Linked accounts, by the member that names them. They say more about a person than the device does.
    private static readonly string[] links = ["eUy", "eUy2", "eUy3"];

    public static JsonObject LogIn(CommandRequest request)
    {
        if (request.Backend.Switches.Maintenance)
            return Success(("mae", 1));
        var device = request.Text("dId");
        if (device == "")
            return Failure(NotAllowed, "A login needs a device id.");
        var keys = links.Where(link => request.Text(link) != "").Select(link => $"{link}:{request.Text(link)}").Append(DeviceKey + device);
        var session = request.Backend.Accounts.LogIn([.. keys], request.Int("aSId"));
        return LoginAnswer.For(request.Backend.Change(session.PlayerId, player => SamplePlayer.Meet(player, device)), session);
    }

    public static JsonObject SaveLog(CommandRequest request)
    {
        request.Backend.Logs.Add(new(request.Text("tId"), request.Body["uId"]?.ToString(), request.Text("lDa")));
        return Success();
    }

    public static JsonObject ChangeLook(CommandRequest request) => request.Change(player =>
    {
        player.Avatar = request.Body["avr"]?.DeepClone() ?? player.Avatar;
        // Clients read the name from the avatar.
        if (request.Body["nie"] is { } nickname)
            (player.Avatar ??= new JsonObject())["n"] = nickname.ToString();
        return Success();
    });

    public static JsonObject Forget(CommandRequest request)
    {
        request.Backend.Accounts.Forget(request.PlayerId);
        return Success();
    }

    /// <summary>Says whether the game that the client remembers still runs.</summary>
    public static JsonObject CheckRunningGame(CommandRequest request) => Success(("sTr", false));

    /// <summary>Lets support look at another player's game. Whoever knows the answer can log in as that player.</summary>
    public static JsonObject TellIdentity(CommandRequest request)
    {
        var support = SettingsService.Get(request.Backend, "LoginAsOtherUserEnabledIds").Split(',');
        if (!support.Contains(request.PlayerId.ToString()))
            return Failure(NotAllowed, "Only support may ask for this.");
        var keys = request.Backend.Accounts.KeysOf(request.Int("oUId"));
        string? Find(string kind) => keys.FirstOrDefault(key => key.StartsWith(kind, StringComparison.Ordinal))?[kind.Length..];
        return Find(DeviceKey) is { } device
            ? Success(("dId", device), ("eUId", Find("eUy:") ?? ""))
            : Failure(NotThere, "There is no such player.");
    }
}
