/*
 * Fills a popup with the rules of the active match's variant. Init reads the match, keeps its
 * variant and picks one of two paths: ShowGinRule writes a single page, while ShowContractPage
 * opens the first of several and is then called again by the arrow buttons. Both paths write the
 * same title and description but switch pictures under separate parent nodes. Init has to run
 * before the buttons are used, since the page on the initial meld depends on the stored variant.
 */
using common;
using Engine;
using rummy.models;
using rummy.rules;

namespace rummy.views.popups;

/// <summary>Explains what is special about the variant at the table: one page for Gin, four for Contract.</summary>
public sealed class GameRulesPopup : PopupBase
{
    /// <summary>
    /// Must agree with the texts in ShowContractPage and the pictures under m_contractCards; the
    /// last page is that switch's default arm.
    /// </summary>
    private const int ContractPages = 4;
    private const int Ace = 14;
    private const string JokersTitle = "2 JOKERS ARE NOW IN THE GAME";
    private const string GinOnlyRule = "Only a hand with 0 Deadwood can win";
    private const string JokerRule = "A joker can be used to complete a set or a run.\nWhen not connected to a meld, joker = 15 pts";

    private int m_page;
    private Variant variant;

    public Picture m_logo = null!;

    /// <summary>Has an illustration for each Gin variant, named after it.</summary>
    public Node m_cards = null!;

    /// <summary>Has an illustration for each page. They fit all Contract variants.</summary>
    public Node m_contractCards = null!;

    public Text m_title = null!;
    public Text m_description = null!;
    public Text m_pageText = null!;
    public Node previousArrow = null!;
    public Node nextArrow = null!;

    public void Init()
    {
        var match = RummyModelManager.Instance.ActiveRummyMatch ?? throw new InvalidOperationException("A variant's rules are to be shown, but no match is active.");
        variant = match.Variant;
        m_cards.Active = match.GameType == GameType.Gin;
        m_pageText.Node.Active = m_contractCards.Active = match.GameType == GameType.Contract;
        // Has to come before ShowContractPage, which turns the arrows on again as its page
        // requires. Gin keeps them off.
        previousArrow.Active = nextArrow.Active = false;
        string? logoKey = null;
        if (match.GameType == GameType.Contract)
        {
            ShowContractPage(0);
            logoKey = $"{variant}";
        }
        else if (match.GameType == GameType.Gin)
        {
            // A Gin variant without a text ends here, already logged, and the logo stays as it
            // was.
            if (!ShowGinRule())
                return;
            logoKey = $"{variant}{match.SubVariant}";
        }
        // The key stays null for a game that is neither Gin nor Contract, so that case is logged
        // here as well.
        if (logoKey != null && VariantRulesLogos.variantRulesDictLogos.TryGetValue(logoKey, out var logo))
            m_logo.Art = logo;
        else
            LoggerController.Error($"no variant And SubVariant logo combination implemented in the game rules: {variant}, {match.SubVariant}");
    }

    public void Button_NextPage() => ShowContractPage(m_page + 1);

    public void Button_PreviousPage() => ShowContractPage(m_page - 1);

    public override void CloseButtonClicked() => Leave();

    /// <summary>
    /// Runs only for Oklahoma, so the other variants need no table. With a known first card, its
    /// rank alone decides: an ace gives "GIN ONLY", any other card the table's maximum as a number.
    /// </summary>
    private static string OklahomaLimit()
    {
        var table = RummyModelManager.Instance.GetTable()!;
        // Only a deal sets the first card, so it is unknown after a restart.
        var isGinOnly = table.FirstFacedUpCardInRound is { } first ? (int)first.Rank == Ace : table.MaximumDeadwood == 0;
        return isGinOnly ? "GIN ONLY" : $"{table.MaximumDeadwood}";
    }

    private bool ShowGinRule()
    {
        (string Title, string Description)? rule = variant switch
        {
            Variant.Oklahoma => ("MAX DEADWOOD TO KNOCK " + OklahomaLimit(), "Opening card=Max Deadwood to knock\nAce=Gin only"),
            Variant.GinOnly => ("YOU MUST HAVE A GIN TO WIN", GinOnlyRule),
            Variant.Faceless => ("NO FACE CARDS - ACE TO 10 ONLY", "Max Deadwood to knock : 8"),
            Variant.Go7 => ("EACH PLAYER IS DEALT 7 CARDS", "Max Deadwood to knock : 7"),
            Variant.Jokers => (JokersTitle, JokerRule),
            Variant.JokersGinOnly => (JokersTitle, $"{GinOnlyRule}.\n{JokerRule}"),
            _ => null,
        };
        // Pictures are matched by node name, so renaming a node or an enum member breaks the link.
        // A missing picture is only logged and the text still appears.
        m_cards.Children.Each(picture => picture.Active = picture.Name == $"{variant}");
        if (!m_cards.Children.Any(picture => picture.Active))
            LoggerController.Error("no variant card implemented in the game rules: " + variant);
        if (rule == null)
        {
            LoggerController.Error("no variant implementation in the game rules: " + variant);
            return false;
        }
        (m_title.Content, m_description.Content) = rule.Value;
        return true;
    }

    /// <summary>
    /// Clamping lets the buttons pass a page out of range: 4 becomes 3 and -1 becomes 0. Page 2
    /// reads "3/4" and shows both arrows.
    /// </summary>
    private void ShowContractPage(int page)
    {
        m_page = Math.Clamp(page, 0, ContractPages - 1);
        m_pageText.Content = $"{m_page + 1}/{ContractPages}";
        previousArrow.Active = m_page > 0;
        nextArrow.Active = m_page < ContractPages - 1;
        // The order of the child nodes decides which picture goes with which text.
        m_contractCards.Children.Each(picture => picture.Active = picture.Index == m_page);
        (m_title.Content, m_description.Content) = m_page switch
        {
            0 => ("Win the game", "Place all your cards in the Meld Area to win the round"),
            1 => ("Initial Meld", InitialMeldRule()),
            2 => ("Add to melds", "Once the initial Meld is complete, suitable cards can be ATTACHED to any of the melds within the meld area"),
            _ => ("Rummy", "Win the game in a single turn"),
        };
    }

    /// <summary>
    /// Asks the rules controller for the variant's threshold, so the text follows the rules in
    /// play. Zero or less means no minimum.
    /// </summary>
    private string InitialMeldRule()
    {
        var rules = new Rummy51RulesController();
        rules.SetVariant(variant);
        return rules.contractValue > 0
            ? $"Your first melds must be worth {rules.contractValue} points or more"
            : "At this table your first melds may be of any worth";
    }
}
