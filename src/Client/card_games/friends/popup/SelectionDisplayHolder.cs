using cardGames.models;
using common;
using common.ims;
using common.models;
using common.utils;
using Engine;

namespace cardGames.views;

/// <summary>The banner that promises coins for every friend who joins.</summary>
[Element]
public sealed class SelectionDisplayHolder : Component
{
    private const float CoinsRise = 120;
    private const float PlayersRise = 45;

    private bool isRaised;

    /// <summary>0 stands for the coins.</summary>
    public string title_template = "GET {0} FREE COINS!";

    public Text m_get_coins_field = null!;
    public Text m_playerDisplayText = null!;

    /// <summary>The coins as they are shown; empty while the server pays nothing for an invitation.</summary>
    public string bonusAmount { get; private set; } = "";

    public void Init()
    {
        if (ModelManager.Instance.FindBonus(Bonus.BonusTypes.Invite, subType: 0) is { } bonus)
        {
            bonusAmount = FormatUtils.FormatPrice(bonus.IMSGoodsListValue.CoinsValue);
            m_get_coins_field.Content = string.Format(title_template, bonusAmount);
        }
        else
        {
            LoggerController.Write("SelectionDisplayHolder -> No Bonus Model");
        }
        if (!IMSController.Instance.HasEvents)
            ShowInviteText();
    }

    /// <summary>The banner's template calls it. Without that, the texts leave their place to a message.</summary>
    public void ShowInviteText() => ShowTexts(true);

    /// <summary>Moves the texts to where the tabs for codes would be. A second call changes nothing.</summary>
    public void MoveTextUp()
    {
        if (isRaised)
            return;
        isRaised = true;
        m_get_coins_field.Node.Y -= CoinsRise;
        m_playerDisplayText.Node.Y -= PlayersRise;
    }

    /// <summary>Shows the coins on the banner's picture too, if its template has a place for them there.</summary>
    public void SetBonusAmount() => InvokingUtils.InvokeNextFrame(() =>
    {
        if (bonusAmount == "" || Node.Find("CoinsPanel") is not { } panel)
            return;
        panel.Active = true;
        panel.Find("CoinsAmount")?.Get<Text>()?.Content = "<sprite=1>" + bonusAmount;
    }, this);

    protected override void OnCreated() => ShowTexts(false);

    private void ShowTexts(bool show) => m_get_coins_field.Node.Active = m_playerDisplayText.Node.Active = show;
}
