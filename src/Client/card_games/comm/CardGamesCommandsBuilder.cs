using cardGames.models;
using common.comm;
using Engine;

namespace cardGames.comm;

/// <summary>Adds the messages to the game server that all card games share.</summary>
public abstract class CardGamesCommandsBuilder : CommandsBuilder
{
    public static new CardGamesCommandsBuilder Instance => Singles.Get<CardGamesCommandsBuilder>();

    public override void AddAvatarNickname(CompositeParam composite, User user) => composite.AddValueParam(user.Nickname ?? "");

    /// <param name="message_text">Is not sent: the receiver looks the text up by its id.</param>
    public virtual MMessage BuildChatCommand(string game_id, string chat_id, string message_text) => new(CHAT_CODE, Value(game_id), Block(Value(chat_id)));
}
