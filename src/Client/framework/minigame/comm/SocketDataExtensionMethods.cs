/*
 * Translates between the socket's numbers and the mini-game's enums, and reads the message blocks
 * that the socket commands share. Both directions use the same two lists, so changing their order
 * changes what is sent as well as what is understood. Unknown numbers and enum values throw, which
 * makes a reply fail instead of passing on a wrong plan or action.
 */
using common.comm;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Goods.Parsing;
using Velmora.Bits.SocketNetworking;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>The socket's numbers and blocks for what the web server names with letters.</summary>
public static class SocketDataExtensionMethods
{
    /// <summary>The place in the list is the socket's number.</summary>
    private static readonly PlanType[] plans = [PlanType.Collectibles, PlanType.Lobby, PlanType.Ticket];

    /// <inheritdoc cref="plans"/>
    private static readonly UserAction[] actions =
        [UserAction.PAY_WITH_TICKETS, UserAction.PAY_WITH_GEMS, UserAction.PLAY_NEXT_STAGE, UserAction.REVIVE, UserAction.COLLECT, UserAction.QUIT];

    /// <summary>
    /// Stands outside the list of actions, so both directions treat it separately.
    /// </summary>
    private const int InvalidAction = -1;

    /// <summary>
    /// With three plans, 1 gives Lobby, while -1 and 3 throw.
    /// </summary>
    public static PlanType AsPlanType(this int number) => number >= 0 && number < plans.Length
        ? plans[number]
        : throw new ArgumentException($"Num value {number} has no supported conversion into MiniGame PlanType");

    /// <summary>
    /// For example, 3 gives REVIVE and -1 gives INVALID, but 6 and -2 throw.
    /// </summary>
    public static UserAction AsUserAction(this int number) => number switch
    {
        InvalidAction => UserAction.INVALID,
        >= 0 when number < actions.Length => actions[number],
        _ => throw new ArgumentException($"Num value {number} has no supported conversion into a UserAction"),
    };

    /// <summary>
    /// Array.IndexOf gives -1 for a plan that isn't listed; the pattern rejects it, so it can't be
    /// sent as a number.
    /// </summary>
    public static int AsSocketServerEnum(this PlanType plan) => Array.IndexOf(plans, plan) is >= 0 and var number
        ? number
        : throw new ArgumentException($"No conversion for plan type {plan} exists");

    /// <summary>
    /// INVALID is tested first, since it isn't in the list and would otherwise end in the
    /// exception.
    /// </summary>
    public static int AsSocketServerEnum(this UserAction action) => action == UserAction.INVALID ? InvalidAction
        : Array.IndexOf(actions, action) is >= 0 and var number ? number
        : throw new ArgumentException($"Action of type {action} has no supported conversion into socket enum");

    /// <exception cref="InvalidOperationException">In any case: the server has refused the request.</exception>
    public static void AsErrorMessage(this int status) => throw new InvalidOperationException(MiniGameResponseStatuses.ToErrorMessage(status));

    /// <summary>
    /// Expects the id, the balance and the entry fee's threshold in this order.
    /// </summary>
    public static MiniGameCurrency AsMiniGameCurrency(this CompositeParam block) =>
        new() { id = block.GetString(0), balance = block.GetLong(1), entryFeeThreshold = block.GetLong(2) };

    /// <summary>None for a block that is missing or empty.</summary>
    public static List<MiniGameAssistant> AsMiniGameAssistant(this MMessage message, int place) => message.HasBlock(place)
        ? [.. message.GetComp(place).Select(line => new MiniGameAssistant(line.GetString(0), line.GetString(1), line.GetString(2)))]
        : [];

    /// <summary>Null for a block that is missing or empty.</summary>
    public static VelmoraGoodsList? AsGoods(this MMessage message, int place) =>
        message.HasBlock(place) ? VelmoraGoodsParamsParser.ParseGoodsList(message.GetComp(place)) : null;

    /// <inheritdoc cref="AsGoods"/>
    public static (VelmoraGoodsList Won, List<VelmoraGoodsList> Others)? AsStagePrizes(this MMessage message, int place) => message.HasBlock(place)
        ? (VelmoraGoodsParamsParser.ParseGoodsList(message.GetComp(place, 0)), VelmoraGoodsParamsParser.ParseMultipleGoodsLists(message.GetComp(place, 1)))
        : null;

    /// <summary>
    /// The count is checked first, so a message that ends before the place is never asked for it:
    /// with 15 parameters, place 15 is already missing.
    /// </summary>
    private static bool HasBlock(this MMessage message, int place) => place < message.Params.Count && message.IsFullComp(place);
}
