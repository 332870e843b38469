/*
 * Turns typed arguments into an MMessage: a code, then parameters that carry no names, so their
 * order is the contract with the server. Value and Block wrap the arguments, and Encoder later
 * writes the result as text. A game derives from this class, supplies the abstract members and can
 * override the virtual builders. The instance registers itself on creation, so Instance is of use
 * only after that.
 */
using cardGames.models;
using Engine;

namespace common.comm;

/// <summary>Builds the messages to the game server that are the same in every game. It sends nothing.</summary>
public abstract partial class CommandsBuilder : Component
{
    private const int ReconnectTagLength = 5;

    public static CommandsBuilder Instance => Singles.Get<CommandsBuilder>();

    /// <summary>The tag of the last message built by <see cref="BuildReconnectCommand"/>.</summary>
    public string? LatestReconnectGuid { get; private set; }

    protected override void OnCreated() => Singles.First(this);

    public abstract User GetUser();

    public abstract void AddAvatarNickname(CompositeParam composite, User user);

    public abstract int GetWinRatio(User user);

    public MMessage BuildEchoCommand(string data) => new(ECHO_CODE, Value(data));

    /// <param name="botsData">From <see cref="GenerateStoreBotsParam"/>.</param>
    public virtual MMessage BuildConnectTableCommand(int user_ID, string login_token, int table_id, bool useVoucher, CompositeParam botsData) =>
        new(CONNECT_TO_TABLE_CODE, Value(user_ID), Value(login_token), Value(table_id), Value(useVoucher), botsData);

    public virtual MMessage BuildGetOppoStats(string game_id, int user_ID) => new(GET_OPPO_STATS_CODE, Value(game_id), Value(user_ID));

    public virtual MMessage BuildQuitCommand(string game_id) => new(QUIT_CODE, Value(game_id));

    public virtual MMessage BuildQuitDataCommand(string game_id) => new(QUIT_DATA_CODE, Value(game_id));

    public MMessage BuildRematchCommand(string game_id, bool rematch, bool useVoucher, CompositeParam? botsData)
    {
        var message = new MMessage(REMATCH_CODE, Value(game_id), Value(rematch), Value(useVoucher));
        // Without bots the message ends after three parameters; an empty block would still be
        // written, as a fourth.
        if (botsData != null)
            message.Params.Add(botsData);
        return message;
    }

    public virtual MMessage BuildReconnectCommand(string game_id, int userID)
    {
        // Each call overwrites the tag of the one before, so only the latest reconnect can be
        // recognised by it.
        LatestReconnectGuid = StateController.Instance.RandomString(ReconnectTagLength);
        // A missing token is sent as empty text, which keeps the tag in fourth place.
        return new(RECONNECT_CODE, Value(game_id), Value(userID), Value(CommManager.Instance.LoginToken ?? ""), Value(LatestReconnectGuid));
    }

    public virtual MMessage BuildStartArenaMatch(int user_ID, string login_token, int table_id) =>
        new(START_ARENA_STAGE, Value(user_ID), Value(login_token), Value(table_id));

    /// <summary>
    /// The parameters go out in another order than the arguments: game, code, data. The code given
    /// here is an ordinary value inside the block; the message's own stays SEND_DATA_CODE.
    /// </summary>
    public virtual MMessage BuildSendDataCommand(string data, string game_id, string code) => new(SEND_DATA_CODE, Value(game_id), Value(code), Value(data));

    public virtual MMessage BuildStoreAvatarBotsCommand(IReadOnlyList<string> avatrPositions, IReadOnlyList<string> avatarmodels, IReadOnlyList<int> levels, int rematch) =>
        new(STORE_BOTS_AVATAR, GenerateStoreBotsParam(avatrPositions, avatarmodels, levels), Value(rematch));

    /// <summary>One block of seat, avatar and level for each avatar. The other two lists must be at least as long.</summary>
    public virtual CompositeParam GenerateStoreBotsParam(IReadOnlyList<string> avatrPositions, IReadOnlyList<string> avatarmodels, IReadOnlyList<int> levels) =>
        Block(avatarmodels.Select((model, bot) => Block(Value(avatrPositions[bot]), Value(model), Value(levels[bot]))));

    /// <summary>
    /// The text is passed on unchecked, and a structural character in it would shift the parameters
    /// after it.
    /// </summary>
    protected static SimpleParam Value(string text) => new(text);

    protected static SimpleParam Value(long number) => new(number);

    protected static SimpleParam Value(bool flag) => new(flag.ToInt());

    /// <summary>
    /// Takes single parameters or a whole sequence, and runs through a lazy one at once: for two
    /// avatars, GenerateStoreBotsParam gets a block of two blocks with three values each, and a
    /// list that is too short throws here.
    /// </summary>
    protected static CompositeParam Block(params IEnumerable<Param> items)
    {
        var block = new CompositeParam();
        block.Params.AddRange(items);
        return block;
    }
}
