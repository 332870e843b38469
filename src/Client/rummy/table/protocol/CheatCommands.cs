using cardGames.models;
using common;
using common.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace rummy.comm;

/// <summary>The answer to a tester's cheat. It begins with a status, and releases its queue even if it can't be applied.</summary>
public abstract class CheatAnswer : OtherQueueCommand
{
    protected const int Done = 0;
    protected const int Refused = 1;

    protected static GameController Controller => GameController.Instance;

    protected static RummyTable Table => RummyModelManager.Instance.GetTable() ?? throw new InvalidOperationException("A cheat was answered, but there is no table.");

    protected static BaseTableAnimationView? View => RummyGTFactory.Instance?.GetAnimationView();

    public sealed override void Execute(MMessage message)
    {
        try
        {
            Handle(message);
        }
        finally
        {
            CommandsManager.EnableCommandsQueue(QueueType, nameof(Execute));
        }
    }

    protected static FormatException UnknownStatus(int status, string tried = "cheat") => new($"unhandled illegal status: {status} when trying to {tried}");

    protected static void ShowRefusal(string text = "Cannot use cheat on other players' turns") =>
        PopupManager.Instance.ShowMessagePopup(text, AddMode.ShowAndKeep, button_text: "Ok");

    /// <param name="command">Names the cheat in the error about a hand of another size.</param>
    protected static CardsList ReadHand(string cards, string command, bool mayBeShort = false)
    {
        var hand = new CardsList(cards);
        var size = Controller.RummyRules!.HandSize;
        return hand.Count <= size + 1 && (mayBeShort || hand.Count >= size)
            ? hand
            : throw new FormatException($"illegal hand of {hand.Count} cards ({hand}) passed for {command} command");
    }

    /// <summary>Puts another hand, pile and top card in the place of those that the table has.</summary>
    protected static void ReplaceCards(CardsList hand, string pile, Card? topDeckCard)
    {
        View?.StopActiveDragging(returnCardToPlace: true);
        View?.ResetTable();
        View?.HandView.ClearHand(rememberLastHand: false);
        View?.PileView.ClearDiscardPile();
        Controller.UpdateCardsOrderInHand(hand);
        Table.DiscardPile = pile == BasePlayCommand.NoCard ? [] : new(pile);
        Table.TopDeckCard = topDeckCard;
        View?.HandView.GiveCardsToClient(hand);
        View?.SetDiscardPile(Table.DiscardPile);
    }
}

/// <summary>The answer to a tester's request to end the round. The registered instance hands it to the handler of the current game.</summary>
public class BaseCheatCommand : CheatAnswer
{
    public enum EndRoundResult { WinRoundGin, WinRoundKnock, WinGameGin, WinGameKnock, LoseRoundGin, LoseRoundKnock, LoseGameGin, LoseGameKnock, HitTheWall }

    public virtual void ProcessCheatCommand(MMessage message) { }

    protected override void Handle(MMessage message)
    {
        LoggerController.Write("Cheat Command received --- ");
        CommandFactory.Instance.GetCheatCommand(CommandsManager).ProcessCheatCommand(message);
    }
}

/// <summary>Brings the cards with which a Gin round ends as the tester has chosen.</summary>
public sealed class RummyCheatCommand : BaseCheatCommand
{
    private const int OutOfTurn = 2;
    private const int TopDeckCardAt = 3;

    public override void ProcessCheatCommand(MMessage message)
    {
        switch (message.GetInt(0))
        {
            case Done:
                var topDeckCard = message.Params.Count == TopDeckCardAt + 1 ? new Card(message.GetString(TopDeckCardAt)) : null;
                ReplaceCards(ReadHand(message.GetString(1), "cheat"), pile: message.GetString(2), topDeckCard);
                break;
            case Refused:
                LoggerController.Error("you cannot cheat during a PASS turn");
                break;
            case OutOfTurn:
                LoggerController.Error("you cannot cheat during another player's turn");
                break;
            case var status:
                throw UnknownStatus(status);
        }
    }
}

/// <summary>Announces the end of the match with the gap in points that the tester has chosen.</summary>
public sealed class EndRoundWithGapCheatCommand : CheatAnswer
{
    protected override void Handle(MMessage message)
    {
        LoggerController.Write("End Round With Gap Cheat Command received --- ");
        switch (message.GetInt(0))
        {
            case Done:
                LoggerController.Write("waiting for end round command (C5) to arrive");
                Controller.SkippingToEnd = true;
                TableView.Instance?.ResetAnimationSequence();
                CommandsManager.EnableCommandsQueue(CommandsManager.QueueTypes.Game, nameof(Execute));
                break;
            case Refused:
                LoggerController.Error("Invalid gap or wrong turn due to auto-play");
                break;
            case var status:
                throw UnknownStatus(status);
        }
    }
}

/// <summary>Announces the end of a Contract round.</summary>
public sealed class Rummy51CheatCommand : CheatAnswer
{
    protected override void Handle(MMessage message)
    {
        LoggerController.Write("Conract Cheat Command received --- ");
        var status = message.GetInt(0);
        Controller.OnCheatAnswered(isAccepted: status == Done);
        LoggerController.Write(status switch
        {
            Done => "Valid Cheat Command received --- ",
            Refused => "Illegal Game - Cheat Command received --- ",
            _ => throw UnknownStatus(status),
        });
    }
}
