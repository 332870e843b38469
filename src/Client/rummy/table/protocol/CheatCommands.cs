using common;
using common.comm;

namespace rummy.comm;

/// <summary>The answer to a tester's request to end the round.</summary>
public class BaseCheatCommand : OtherQueueCommand
{
    public enum EndRoundResult { WinRoundGin, WinRoundKnock, WinGameGin, WinGameKnock, LoseRoundGin, LoseRoundKnock, LoseGameGin, LoseGameKnock, HitTheWall }

    public virtual void ProcessCheatCommand(MMessage message) { }

    protected override void Handle(MMessage message) => CommandFactory.Instance.GetCheatCommand(CommandsManager).ProcessCheatCommand(message);
}

/// <summary>Ends a Gin round with a chosen result.</summary>
public sealed class RummyCheatCommand : BaseCheatCommand
{
    public override void ProcessCheatCommand(MMessage message) => NotBuilt.Yet();
}

/// <summary>Ends a round with a chosen gap in points.</summary>
public sealed class EndRoundWithGapCheatCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}

/// <summary>Ends a Contract round.</summary>
public sealed class Rummy51CheatCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}

/// <summary>Sets the Contract round.</summary>
public sealed class Rummy51ContractSetRoundCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}

/// <summary>Sets the hands and the deck.</summary>
public sealed class Rummy51SetUserCardsCommand : OtherQueueCommand
{
    protected override void Handle(MMessage message) => NotBuilt.Yet();
}
