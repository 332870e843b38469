using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

/// <summary>Keeps each player's look and nickname, and lets testers fill the wardrobe.</summary>
public sealed class Avatars : Feature
{
    private const int LongestAvatar = 4096;

    private sealed class State
    {
        public JsonObject? Avatar;
    }

    public override void Map(Commands commands)
    {
        commands.Plain("updateUserInfo", ChangeLook);
        commands.Admin("admin/addAvatarItem", AddItem);
        commands.Admin("admin/removeAvatarItem", RemoveItem);
    }

    public override void AtFirstLogin(Visit visit)
    {
        if (!visit.Player.IsSample)
            return;
        Dress(visit.Player, "Anouk", "1|1|0||1_hf01|1_ff01|1_of01|||");

        // A trophy, a costume and an accessory that can only be won.
        visit.Give(new() { Items = [4102, 4202, 4302] });
    }

    public static void Dress(Player player, string name, string look) => player.Of<State>().Avatar = new() { ["n"] = name, ["me"] = 1, ["d"] = look };

    public override void AtLogin(Visit visit, JsonObject answer) => answer.Part("plr")["avr"] = Of(visit.Player);

    /// <summary>Returns a copy of the player's avatar, or null if he has never stored one.</summary>
    public static JsonNode? Of(Player player) => player.Of<State>().Avatar?.DeepClone();

    private static JsonObject ChangeLook(Visit visit, Request request)
    {
        var state = visit.Player.Of<State>();
        if (request.Body["avr"] is { } look)
        {
            if (look is not JsonObject avatar)
                return Failure(NotAllowed, "An avatar must be an object.");
            state.Avatar = avatar.DeepClone().AsObject();
        }
        // Clients read the name from the avatar.
        if (request.Body["nie"] is { } nickname)
            (state.Avatar ??= [])["n"] = nickname.ToString();
        return state.Avatar?.ToJsonString().Length > LongestAvatar ? Failure(NotAllowed, $"An avatar has at most {LongestAvatar} characters.") : Success();
    }

    private static JsonObject AddItem(Visit visit, Request request)
    {
        visit.Give(new() { Items = [request.Int("iId")] });
        return Success();
    }

    private static JsonObject RemoveItem(Visit visit, Request request)
    {
        visit.Player.Belongings.Items.Remove(request.Int("iId"));
        return Success();
    }
}
