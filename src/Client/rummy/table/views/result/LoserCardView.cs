using System.Globalization;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.models;
using rummy.rules;

namespace rummy.views;

/// <summary>Shows how a Contract or tile round ends: the winner's last piece, then the loser's pieces with their points, then the bonus.</summary>
[Element]
public abstract class LoserCardView : Component
{
    public const int HUNT_BONUS = 50;
    public const int GOINGOUT_BONUS = 25;

    private const float PunchSize = .25f;
    private const double PunchShare = .7;

    /// <summary>Shows the running total.</summary>
    public Text points = null!;

    /// <summary>Says whose pieces these are.</summary>
    public Text lable = null!;

    /// <summary>Says who gets the points.</summary>
    public Text winnerName = null!;

    private Tween? punch;

    /// <summary>The points of the pieces that have been counted so far.</summary>
    public int pointValue { get; protected set; }

    protected static RummySoundsController Sounds => RummySoundsController.Instance;

    protected static RummyTable Table => RummyModelManager.Instance.GetTable()
        ?? throw new InvalidOperationException("A round's end is to be shown, but there is no table.");

    /// <summary>Returns what the winner gets on top of the loser's pieces. The server has the same settings.</summary>
    public static int BonusFor(bool isHunt) => isHunt
        ? LocalDataController.instance.GetSettingAsInt("PointsForHunt", HUNT_BONUS)
        : LocalDataController.instance.GetSettingAsInt("PointsForGoingOut", GOINGOUT_BONUS);

    /// <summary>Takes the pieces over, and counts them.</summary>
    /// <param name="delay">Seconds of real time before the first one moves.</param>
    /// <param name="animDone">Runs when the bonus has been shown; never if the view is hidden or a reconnect comes first.</param>
    public abstract void PlayLoserHand(List<GamePieceView> loserGamePieceViewList, float delay, bool playerLost, Action? animDone);

    /// <summary>Called with every snapshot. Between two rounds both values are false.</summary>
    public abstract void OnReconnection(bool isNewRound, bool isEndGame);

    /// <summary>Called shortly before the next deal, which hides the view at once. The tiles have gone by then.</summary>
    public virtual void FadeOut(double seconds) { }

    /// <summary>Stops everything, and destroys the loser's pieces.</summary>
    public abstract void HideLoserCardView();

    /// <summary>Its animation must end with <see cref="BaseTableAnimationView.AnimateTableToEndRoundPerspective"/>, for which the count waits.</summary>
    public abstract void PlayLastCardForOpponent(bool isHunt, Card knockerCard);

    /// <inheritdoc cref="PlayLastCardForOpponent"/>
    /// <param name="isLastCardExist">False if the player has thrown the piece himself, so that it lies on the pile already.</param>
    public abstract void PlayLastCardForPlayer(bool isHunt, bool playHuntFromCenter, bool isLastCardExist, GamePieceView? knockerCard);

    public abstract void FadeOutLastCard();

    /// <summary>Adds a piece to the running total, and returns its points.</summary>
    /// <param name="waitTime">Seconds until the next piece; 0 changes the total without a movement.</param>
    public int AddPoints(GamePieceView cardView, float waitTime)
    {
        var value = ContractRummyCalculator_OrderedHand.getCardDeadwood(cardView.CardModel!);
        SetTotal(pointValue + value);
        if (waitTime != 0)
            punch = points.PunchScale(PunchSize, waitTime * PunchShare);
        return value;
    }

    /// <summary>Lets the player hear that somebody has gone out.</summary>
    protected static void PlayLastCardSound(bool isHunt)
    {
        if (isHunt)
            Sounds.PlayeHunt();
        else
            Sounds.PlayKnock();
    }

    /// <param name="pieces">"cards" or "tiles".</param>
    protected void ShowNames(bool playerLost, string pieces)
    {
        string NameAt(int seat) => Table.GetPlayer(seat)!.GetName();

        lable.Content = playerLost ? $"Your {pieces}" : $"{NameAt(GameController.OPPONENT)}'s {pieces}";
        winnerName.Content = "for " + NameAt(playerLost ? GameController.OPPONENT : GameController.CLIENT);
    }

    protected void SetTotal(int total)
    {
        pointValue = total;
        points.Content = total.ToString(CultureInfo.InvariantCulture);
        punch?.Cancel();
        points.Node.Scale = new(1);
    }
}
