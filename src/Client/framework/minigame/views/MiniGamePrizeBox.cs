/*
 * Takes one prize box from closed to opened. The row calls Init and ResetBox for each stage, a
 * click reports to the row through SelectBox, and the row later runs ShowBox, which plays sound
 * and animation and then reveals a sign or the goods. The content is kept in _goods from that
 * moment until the next ResetBox, and AddToInventory reads it there to send real goods on their
 * way.
 */
using System.Collections;
using Engine;
using Velmora.Bits.Goods.Models;
using static Velmora.Bits.Minigame.MiniGameGoodsUtilities;

namespace Velmora.Bits.Minigame.View;

/// <summary>One prize box of a row.</summary>
[Element]
public sealed class MiniGamePrizeBox : Component
{
    public const string ANIM_OPEN_SELECTED = "open_selected";
    public const string ANIM_OPEN = "open";
    public const string ANIM_CLOSE = "close";
    public const string ANIM_JACKPOT_APPEAR = "jackpot_appear";

    private MiniGamePrizeBoxesView? _parentView;
    private MiniGameGoodsInventory? _inventory;
    private VelmoraGoodsList? _goods;

    public Button _button = null!;
    public Animator _anim = null!;
    public MiniGameGoodsContainer _goodsGroup = null!;
    public Node _skull = null!;
    public Node _winAll = null!;
    public Node _skipLevels_1 = null!;
    public Node _skipLevels_2 = null!;
    public Node _jackpot = null!;

    /// <summary>Looks different on the last stage.</summary>
    public Picture _lid = null!;
    [Names(ContentKind.Picture)]
    public string _lidArt = "";
    [Names(ContentKind.Picture)]
    public string _lastLidArt = "";

    /// <summary>Seconds.</summary>
    public float _openSelectedDuration = 1.5f;
    public float _openDuration = .5f;

    [Names(ContentKind.Cue)]
    public string _clipBoxOpen_Prize = "MiniGamePrizeBox._clipBoxOpen_Prize";
    [Names(ContentKind.Cue)]
    public string _clipBoxOpen_Bomb = "MiniGamePrizeBox._clipBoxOpen_Bomb";
    [Names(ContentKind.Cue)]
    public string _clipBoxOpen_Quick = "MiniGamePrizeBox._clipBoxOpen_Quick";

    /// <summary>
    /// Whatever a box can reveal must be listed here, because ResetBox hides just these nodes
    /// before the next stage.
    /// </summary>
    private IEnumerable<Node> Signs => [_skull, _winAll, _skipLevels_1, _skipLevels_2, _jackpot, _goodsGroup.Node];

    /// <summary>
    /// Turns true when the content is revealed, not yet at the click.
    /// </summary>
    public bool IsOpen => _goods != null;

    /// <summary>
    /// Until this has been called, a click reaches no row and the goods have no inventory to fly
    /// to.
    /// </summary>
    public void Init(MiniGamePrizeBoxesView parentView, MiniGameGoodsInventory inventory) => (_parentView, _inventory) = (parentView, inventory);

    public void SetButtonActive(bool active) => _button.Reacts = active;

    /// <summary>Closes the box for another stage.</summary>
    public void ResetBox(bool isLastStage)
    {
        _lid.Art = isLastStage ? _lastLidArt : _lidArt;
        if (Node.IsActive)
            _anim.Play(ANIM_CLOSE);
        SetButtonActive(true);
        _goods = null;
        foreach (var sign in Signs)
            sign.Active = false;
    }

    public IEnumerator ShowBox(VelmoraGoodsList goods, bool isSelected, bool isLastStage)
    {
        // A box that wasn't picked gets the quick clip whatever it holds. Only for the picked one
        // does the sound tell a bomb from a prize.
        var clip = !isSelected ? _clipBoxOpen_Quick : goods.IsFakeFailItem() ? _clipBoxOpen_Bomb : _clipBoxOpen_Prize;
        MiniGamesController.Instance.SoundsGameAdapter.PlayAudioClip(clip, loop: false);
        _anim.Play(isSelected ? ANIM_OPEN_SELECTED : ANIM_OPEN);
        yield return Wait.Step;
        // On the last stage just the picked box may show the jackpot. The others still reveal
        // their own content.
        ShowRelevantIcons(goods, isJackpot: isLastStage && isSelected);
        // A caller that yields on ShowBox goes on only after this wait, by default 1.5 seconds for
        // the picked box and .5 for another.
        yield return Wait.Seconds(isSelected ? _openSelectedDuration : _openDuration);
    }

    public void ShowRelevantIcons(VelmoraGoodsList goods, bool isJackpot)
    {
        _goods = goods;
        // A bomb on the last stage is no jackpot, so it goes on to the next branch and gets its
        // own sign.
        if (isJackpot && !goods.IsFakeFailItem())
        {
            _jackpot.Active = true;
            _jackpot.Get<Animator>()?.Play(ANIM_JACKPOT_APPEAR);
        }
        else if (goods.IsFakeItem())
        {
            // The first good alone decides the sign. For an ID that SignOf doesn't know it returns
            // null, and no sign appears.
            SignOf(goods.Goods[0])?.Active = true;
        }
        else
        {
            _goodsGroup.Node.Active = true;
            _goodsGroup.CreateGoods(goods);
        }
    }

    /// <summary>Lets the goods fly to the other prizes. The signs that steer the game stay.</summary>
    public void AddToInventory(float duration)
    {
        // Nothing flies from a box that is still closed, has no goods or holds a fake good.
        if (_goods is not { Goods.Count: > 0 } goods || goods.IsFakeItem())
            return;
        // Only the view of the first good flies. The inventory takes it under its own node and
        // destroys it on landing, so the box must not use it afterwards.
        if (_goodsGroup.ViewAt(0) is { } view && _inventory != null)
            _inventory.AddToGoodsGroup(goods, view, duration);
        else
            Host.Log.Error("AddToInventory --> obj is null");
    }

    protected override void OnCreated() => _button.Clicked += () =>
    {
        SetButtonActive(false);
        _parentView?.SelectBox(this);
    };

    /// <summary>
    /// A quantity of exactly 2 gives the second skip sign, and any other quantity gives the first.
    /// </summary>
    private Node? SignOf(VelmoraGood fake) => fake.ID switch
    {
        FAKE_GOOD_ID_WIN_ALL => _winAll,
        FAKE_GOOD_ID_SKIP_ONE_LEVEL => fake.Quantity == 2 ? _skipLevels_2 : _skipLevels_1,
        FAKE_GOOD_ID_SKULL => _skull,
        _ => null,
    };
}
