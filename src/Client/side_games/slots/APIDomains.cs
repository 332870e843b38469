using Engine;

namespace sideGames;

/// <summary>The addresses of the machines' server. The machine of five reels posts the same commands as that of three.</summary>
public static class APIDomains
{
    public const string InitThreeSlot = "initThreeReelsSlot";
    public const string SpinThreeSlot = "spinThreeReelsSlot";
    public const string InitFiveSlot = InitThreeSlot;
    public const string SpinFiveSlot = SpinThreeSlot;

    private static readonly PerHost<string> mainWebDomain = new(() => "");

    /// <summary>Ends with a slash.</summary>
    public static string MainWebDomain
    {
        get => mainWebDomain.Value;
        set => mainWebDomain.Value = value;
    }

    public static string InititialiseThreeSlotLink => MainWebDomain + InitThreeSlot;

    public static string SpinThreeSlotLink => MainWebDomain + SpinThreeSlot;

    public static string InititialiseFiveSlotLink => MainWebDomain + InitFiveSlot;

    public static string SpinFiveSlotLink => MainWebDomain + SpinFiveSlot;
}
