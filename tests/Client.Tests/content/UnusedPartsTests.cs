/*
 * Compares two hand-kept lists with what reflection and the XML templates show to be unused. For
 * each test, the instance first collects the calls in the assemblies of Game and Node, then the
 * words of the templates. UnusedComponents combines both to find components without a use, and the
 * test of cues builds on it, since a cue played only by an unused component counts as silent.
 * AssertListed then demands that list and findings agree in both directions.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using common;
using Engine;
using rummy;

namespace Client.Tests;

/// <summary>
/// Finds what is built and put to use nowhere: components that neither a template of the game nor its code adds to a node, and cues that nothing plays.
/// What has no place for a good reason is listed here.
/// </summary>
public sealed partial class UnusedPartsTests
{
    /// <summary>
    /// Names are simple type names, parted by exactly one blank: a second blank would yield an
    /// empty name, which is listed but never found, and the test would fail. Upper and lower case
    /// matter here.
    /// </summary>
    private static readonly (string Reason, string Names)[] ComponentsWithoutPlace =
    [
        ("Tools for whoever builds a screen; several remove themselves in the game.",
            "CanvasDebug CheatButton CropTestSharer EditorSpacer EnableDisableDebug FPS_Counter MAvatarLayerSetter"),
        ("Anchors and the canvas fit a screen to every shape of window.", "AspectRatioFixer ImageStreacherUtil SafeAreaAligner"),
        ("Clips, tweens and calls in templates do the same.", "DestroyObj DestroyOwnObject EventListener EventRaiser EventTriggerer PunchingIndicator SetSiblingLast"),
        ("ButtonsOverViewRummy protects all buttons.", "ButtonDoubleClickProtection"),
        ("PanelSlider moves all panels, that of the other games too, and closes them with the back key.", "PanelCloserOnDeselect RectTransformSlider"),
        ("All bars fill by their width, and all waiting signs turn.", "AnimatedLoadingText DynamicLoader MaskedProgressBar"),
        ("CometOverlay flies coins and gems.", "CometTrail"),
        ("The pieces of a table take their pictures and their input by themselves.", "CardViewsManager PassEventsToOtherScript"),
        ("Avatars have no animated faces, and their items come in bundles that name themselves.", "BundleView MAvatarFaceView"),
        ("Variants for end screens of a plainer kind.", "RummyAwardingSummaryView RummyGoldKavrelView RummyKavrelsAwardingSummaryView RummyLevelUpSubPopup"),
        ("For content that only a server of another kind sends.", "FakeOverlayCloseFunction PromoView RewardedVideoLobbyButtonDataBuilder"),
        ("No screen of this game needs it.", "DistanceOrder ScreensManager VelocityObserver VisibleOnScreen"),
    ];

    /// <summary>
    /// These are method names of the sound controllers, written in the same form as the components
    /// above.
    /// </summary>
    private static readonly (string Reason, string Names)[] CuesWithoutPlace =
    [
        ("The game has neither arenas nor parties.", "ArenaFall ArenaJump ArenaWin BobbleChange BobbleJoin PlayPartyJoinLeave PlayPartyMute PlayPartyPopup"),
        ("The move has a sound of its own, such as PlayDealing.", "CardDealt CardDragged CardThrown CardsFlip PlayDeadoowdPick PlayOppPickCardFromHand"),
        ("PlaySwish is heard whenever the lobby moves on.", "LobbyNav"),
        ("PlayEndGameWin greets the winner.", "GameWin"),
        ("The game center announces achievements itself.", "Achievements"),
        ("Popups that hand over coins open with it.", "PlayPurchaseSuccess"),
        ("A quest's stages sound with their bar, and with the tick at its end.", "StageFX1Pipe StageFX3Pipes"),
    ];

    /// <summary>
    /// Ignores case, so a template may write a name in another case than the class or method has.
    /// </summary>
    private readonly HashSet<string> namedInTemplates = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Kept as a list because reading the calls means decoding the code of all methods, and the
    /// test of cues goes through them twice.
    /// </summary>
    private readonly List<(Type Caller, MethodBase Called)> calls = [.. ReferencesOfCode.In(typeof(Game).Assembly), .. ReferencesOfCode.In(typeof(Node).Assembly)];

    public UnusedPartsTests()
    {
        // Reads the templates below the folder the tests run from, so they have to be copied there
        // by the build.
        var templates = Directory.EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "content"), "*.xml", SearchOption.AllDirectories);
        foreach (var element in templates.SelectMany(file => XElement.Load(file).DescendantsAndSelf()))
        {
            namedInTemplates.Add(element.Name.LocalName);
            // An attribute such as CometTrail.Width="3" would add the words CometTrail, Width and
            // 3. Any whole word counts, whatever its role in the template.
            foreach (var attribute in element.Attributes())
            {
                // A name with a dot adds a component; a value may name one, or a cue.
                foreach (Match word in Word.Matches($"{attribute.Name.LocalName} {attribute.Value}"))
                    namedInTemplates.Add(word.Value);
            }
        }
    }

    /// <summary>
    /// Underscores belong to a word, so FPS_Counter stays in one piece, while dots and blanks part
    /// words.
    /// </summary>
    [GeneratedRegex(@"\w+")]
    private static partial Regex Word { get; }

    [Fact]
    public void EveryComponentHasAPlaceInTheGame() => AssertListed(ComponentsWithoutPlace, UnusedComponents().Select(type => type.Name));

    [Fact]
    public void EveryCueHasItsMoment()
    {
        var unused = UnusedComponents().ToHashSet();
        // Compares by name alone, so a call to any overload, or to a method of the same name in a
        // base class, counts as playing the cue.
        var played = calls.Where(call => !unused.Contains(call.Caller)).Select(call => call.Called.Name).ToHashSet();
        // GetMethods also returns inherited methods. The filter keeps those declared in classes
        // below SoundsController, which leaves out SoundsController itself and object, and drops
        // property accessors and methods that return a string.
        var cues = typeof(RummySoundsController).GetMethods()
            .Where(method => method.DeclaringType!.IsSubclassOf(typeof(SoundsController)) && !method.IsSpecialName && method.ReturnType != typeof(string))
            .Select(method => method.Name);
        AssertListed(CuesWithoutPlace, cues.Where(name => !played.Contains(name) && !namedInTemplates.Contains(name)));
    }

    private static void AssertListed((string Reason, string Names)[] list, IEnumerable<string> unused)
    {
        // If CometTrail got a place but stayed listed, the second check would fail and name it; if
        // a new component had none, the first would.
        var listed = list.SelectMany(entry => entry.Names.Split(' ')).ToHashSet();
        var found = unused.ToHashSet();
        Assert.True(found.IsSubsetOf(listed), $"Nothing uses {string.Join(", ", found.Except(listed))}. Give them their place, or list them with the reason.");
        Assert.True(listed.IsSubsetOf(found), $"{string.Join(", ", listed.Except(found))} have a place now, or are gone. Take them off the list.");
    }

    private IEnumerable<Type> UnusedComponents()
    {
        // A component added from code shows up as the type argument of the call: Add<CometTrail>()
        // makes CometTrail a used type.
        var added = calls.Where(call => call.Called is { IsGenericMethod: true, Name: nameof(Node.Add) or nameof(Node.GetOrAdd) })
            .SelectMany(call => call.Called.GetGenericArguments()).ToHashSet();
        // Only concrete components with an ElementAttribute are examined; abstract ones and those
        // without the attribute don't appear among the findings.
        var components = typeof(Game).Assembly.GetTypes().Concat(typeof(Node).Assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && type.GetCustomAttribute<ElementAttribute>() != null).ToList();
        // The others are used by the classes that derive from them.
        return components.Where(type => !components.Exists(other => other.IsSubclassOf(type)) && !added.Contains(type) && !namedInTemplates.Contains(type.Name));
    }
}
