/*
 * Splits the model's JackpotGoods into a text for the coins and a container for everything else.
 * Both are drawn anew when the model is set or refreshed and when the state changes.
 */
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame.View;

/// <summary>What the last stage holds: the coins as a number, the rest as goods.</summary>
public sealed class MiniGameJackpot : MiniGamePart
{
    public MiniGameGoodsContainer _goods = null!;
    public Text _coins = null!;

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onStateChanged, OnStateChanged, isOn);
        Wire(ref model.onRefreshModel, ShowJackpot, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => ShowJackpot();

    private void OnStateChanged(string state) => ShowJackpot();

    private void ShowJackpot()
    {
        var jackpot = _model!.JackpotGoods;
        // A jackpot without coins empties the text, so that no amount from an earlier one remains.
        if (jackpot.GetGood<GoodCoins>() is not { } coins)
            _coins.Content = "";
        else if (coins.Quantity > 0)
            _coins.Content = FormatUtilsExtension.FormatBalance(coins.Quantity);
        // The others go into a new list, because removing the coins from jackpot.Goods would
        // change the list that the model handed out.
        var others = new VelmoraGoodsList();
        others.Goods.AddRange(jackpot.Goods.Where(good => good is not GoodCoins));
        _goods.CreateGoods(others);
    }
}
