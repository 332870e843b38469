using cardGames.models.contests;
using common;
using common.utils;
using Engine;
using SkiaSharp;

namespace cardGames.views;

/// <summary>The colours and short texts that all views of contests share. Sprite 1 is a down arrow in ranks and a coin in prizes; the text's style decides.</summary>
public static class ContestLooks
{
    public const string UpArrow = "<sprite=0>";
    public const string DownArrow = "<sprite=1>";
    public const string Coin = "<sprite=1>";
    public const string NoValue = "---";

    private static readonly (string Metal, SKColor Color)[] podium = [("gold", new(0xFFF1C763)), ("silver", new(0xFFDBE2E9)), ("bronze", new(0xFFD69871))];

    public static SKColor Grey { get; } = new(0xFF999999);

    public static bool IsOnPodium(int rank) => rank >= 1 && rank <= podium.Length;

    public static SKColor ColorOf(int rank) => IsOnPodium(rank) ? podium[rank - 1].Color : Grey;

    public static string TrophyOf(int rank) => "contest-trophy-" + MetalOf(rank);

    public static string WingOf(int rank) => "contest-wing-" + MetalOf(rank);

    public static string ArrowOf(ContestPlayer player) => player.Rank_movement switch
    {
        ContestPlayer.RankMovement.Up => UpArrow,
        ContestPlayer.RankMovement.Down => DownArrow,
        _ => "",
    };

    /// <summary>One amount, or the lowest and the highest with the dash between them.</summary>
    public static string BuyIns(Contest contest, string dash)
    {
        var lowest = FormatUtils.FormatBuyIn(contest.TableFilterData?.MinBuyIn);
        return HasOneBuyIn(contest) ? lowest : lowest + dash + FormatUtils.FormatBuyIn(contest.TableFilterData?.MaxBuyIn);
    }

    public static bool HasOneBuyIn(Contest contest) => contest.TableFilterData?.MinBuyIn == contest.TableFilterData?.MaxBuyIn;

    public static void WriteName(Text text, ContestPlayer player)
    {
        text.Literal = true;
        text.WriteName(player.AvatarData.NickName is { Length: > 0 } nickname ? nickname : "Guest");
    }

    /// <summary>Faces in lists stand still.</summary>
    public static void ShowFace(MAvatarView view, ContestPlayer player)
    {
        view.SetAvatarModel(player.AvatarData);
        TemplateUtils.DisableAnimations(view.Node);
    }

    /// <summary>Unlike <see cref="Node.DestroyChildren"/>, it leaves no frame in which the old rows stand above the new ones.</summary>
    public static void RemoveRows(Node container) => container.Children.ToList().ForEach(row => row.DestroyNow());

    private static string MetalOf(int rank) => IsOnPodium(rank) ? podium[rank - 1].Metal : "other";
}
