using cardGames.comm;
using cardGames.models;
using common.comm;
using Engine;
using rummy.models;

namespace rummy.comm;

/// <summary>Builds this game's messages to the game server.</summary>
public sealed class RummyCommandsBuilder : CardGamesCommandsBuilder
{
    public static new RummyCommandsBuilder Instance => Singles.Get<RummyCommandsBuilder>();

    public override User GetUser() => new RummyUser();

    /// <summary>Adds nothing: the nickname travels inside the avatar.</summary>
    public override void AddAvatarNickname(CompositeParam composite, User user) { }

    public override int GetWinRatio(User user) => 1;
}
