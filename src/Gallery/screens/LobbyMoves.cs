/*
 * Plays the win of a prize in the lobby: Win sends coins from the Gin node to the icon on the
 * Coins plate, and after one flight time CountUp runs the number up to the new balance. The
 * balance lives in this component, so each win counts on from the one before. ShowLongTexts stands
 * apart from this and only swaps texts that it finds by their paths.
 */
using System.Globalization;
using System.Numerics;
using Engine;
using rummy;

namespace Gallery.screens;

/// <summary>A prize on its way to the player's balance: first the coins, then the number.</summary>
[Element]
public sealed class LobbyMoves : Component
{
    private const int CoinsSeen = 9;
    private const int Prize = 4750;
    private const double Flight = .5;
    private const double BetweenCoins = .04;
    private const double Counting = .6;

    private int balance = 12480;

    /// <summary>The plate that holds the balance.</summary>
    public Node Coins { get; set; } = null!;

    /// <summary>Where the prize was won.</summary>
    public Node Gin { get; set; } = null!;

    public void Win()
    {
        RummySoundsController.Instance.Coins_Trail();
        var goal = Coins.Find("Icon")!;
        for (var i = 0; i < CoinsSeen; i++)
            Fly(goal, i);
        // The number starts as the first coin lands. The last coin, number 8, sets off .32 seconds
        // later and lands at .82, while the count still runs.
        Delay(Flight, CountUp);
    }

    /// <summary>What players write themselves, and what other languages need.</summary>
    public void ShowLongTexts()
    {
        Set("Me/Name", "Maximiliane von Hohenstein");
        Set("Amounts/Coins/Number", "999,999");
        Set("Contract/Plate/Title", "Fortgeschrittene");
        Set("Gin/MatchOffer/Column/Note", "Bis 100 Punkte, ohne Joker und Knock");
        Set("Gin/MatchOffer/Column/Win/Row/Prize", "1,425,000");
        Set("Gin/MatchOffer/Play/Price/Entry", "750,000");
        Set("Features/Missions/Title", "Herausforderungen");

        void Set(string path, string text) => Node.FindPath(path)!.Get<Text>()!.Content = text;
    }

    /// <summary>
    /// The middle of the way is shifted by -120, 0 or 120 across and by 0, 40, 80 or 120 in height.
    /// As 3 and 4 share no divisor, a pair comes back only after twelve coins, so nine coins take
    /// nine ways.
    /// </summary>
    private void Fly(Node goal, int number)
    {
        var start = Gin.CanvasPosition;
        var end = goal.CanvasPosition;
        var coin = new Node(Node, "Coin", node =>
        {
            node.Add<Picture>(picture => picture.Art = "icon-coin");
            // A coin that still waits for its delay must not be seen at the start.
            node.Scale = Vector2.Zero;
        });
        coin.CanvasPosition = start;
        // Each takes a way of its own.
        var side = new Vector2((start.X + end.X) / 2 + (number % 3 - 1) * 120, end.Y + 40 * (number % 4));
        var delay = number * BetweenCoins;
        coin.ScaleTo(goal.Width / coin.Width, Flight / 2, Ease.Out, delay);
        coin.FlyAlong(Route.Smooth(side, end), Flight, Ease.InOut, delay).Then(coin.Destroy);
    }

    private void CountUp()
    {
        RummySoundsController.Instance.Coins_Balance();
        var number = Coins.Find("Number")!.Get<Text>()!;
        // Arguments are worked out from left to right: the first is the old balance, the second
        // stores the new one and passes it on, so the first win counts from 12480 to 17230.
        this.Animate(balance, balance += Prize, Counting, value => number.Content = value.ToString("N0", CultureInfo.InvariantCulture), Ease.Out);
        Coins.Find("Icon")!.PunchScale(.15f, Counting);
    }
}
