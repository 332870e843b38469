/*
 * Defines goods whose objects serve both as parsers and as parsed results. As a parser, an object
 * accepts an item by its code, creates a new object of its own class, fills it through Read and
 * puts it into the list, where an equal code and id merge the quantities. The constructor without
 * arguments must therefore stay public and pass the right code, because reading fills only
 * quantity and id. The overrides of Read here concern JSON alone; socket parameters take the base
 * path.
 */
using System.Text.Json.Nodes;
using Velmora.Bits.Goods.Parsing;

namespace Velmora.Bits.Goods.Models;

// The goods that are no more than a code, a quantity and an id. The parsers make each by its constructor without arguments.

public class GoodCoins(long quantity, int id) : VelmoraGood(GOOD_COINS, quantity, id)
{
    public const string GOOD_COINS = "C";

    public GoodCoins() : this(0, 0) { }
}

public class GoodGem(long quantity, int id) : VelmoraGood(GOOD_GEM, quantity, id)
{
    public const string GOOD_GEM = "G";
    public const string GOOD_GEM_ALT = "E";

    public GoodGem() : this(0, 0) { }

    /// <summary>
    /// Both codes end as one kind: an item "E" becomes a new gem whose TypeCode is "G", since
    /// reading does not copy the code. 5 of "G" and 3 of "E" with the same id thus merge into one
    /// good of 8.
    /// </summary>
    protected override bool Accepts(string code) => code is GOOD_GEM or GOOD_GEM_ALT;
}

/// <summary>Pays the entry to the mini-game.</summary>
public class GoodTicket(long quantity, int id) : VelmoraGood(GOOD_TICKET, quantity, id)
{
    public const string GOOD_TICKET = "T";

    public GoodTicket() : this(0, 0) { }
}

public class GoodAvatarItem(long quantity, int id) : VelmoraGood(GOOD_AVATAR_ITEM, quantity, id)
{
    public const string GOOD_AVATAR_ITEM = "I";

    public GoodAvatarItem() : this(0, 0) { }
}

/// <summary>Only shown, never credited; its id says what it stands for.</summary>
public class GoodFake(long quantity, int id) : VelmoraGood(GOOD_FAKE, quantity, id)
{
    public const string GOOD_FAKE = "BF";

    public GoodFake() : this(0, 0) { }
}

public class GoodAdditionalCoins(long quantity, int id) : VelmoraGood(GOOD_ADDITIONAL_COINS, quantity, id)
{
    public const string GOOD_ADDITIONAL_COINS = "AC";

    public GoodAdditionalCoins() : this(0, 0) { }

    protected override void Read(JsonObject item)
    {
        ID = item.StrictInt("id");
        // The cast comes before the sum, so two amounts of 2,000,000,000 give 4,000,000,000
        // instead of overflowing an int. Without an object "eDa" the quantity is 0, and "quy" is
        // not read.
        Quantity = item["eDa"] is JsonObject amounts ? (long)amounts.StrictInt("oc") + amounts.StrictInt("ac") : 0;
    }
}

public class GoodBooster(long quantity, int id) : VelmoraGood(GOOD_BOOSTER, quantity, id)
{
    public const string GOOD_BOOSTER = "BR";

    public GoodBooster() : this(0, 0) { }

    /// <summary>
    /// A missing id reads as 0 and so merges with an explicit id 0. The counted goods below use -1,
    /// which keeps the two apart.
    /// </summary>
    protected override void Read(JsonObject item) => ReadCounted(item, missingId: 0);
}

public class GoodCollectiblesBooster(long quantity, int id) : VelmoraGood(GOOD_BOOSTER, quantity, id)
{
    public const string GOOD_BOOSTER = "CB";

    public GoodCollectiblesBooster() : this(0, 0) { }

    protected override void Read(JsonObject item) => ReadCounted(item, missingId: -1);
}

public class GoodBoard(long quantity, int id) : VelmoraGood(GOOD_BOARD, quantity, id)
{
    public const string GOOD_BOARD = "B";

    public GoodBoard() : this(0, 0) { }

    protected override void Read(JsonObject item) => ReadCounted(item, missingId: -1);
}

public class GoodBoardRoll(long quantity, int id) : VelmoraGood(GOOD_BOARD_ROLL, quantity, id)
{
    public const string GOOD_BOARD_ROLL = "MR";

    public GoodBoardRoll() : this(0, 0) { }

    protected override void Read(JsonObject item) => ReadCounted(item, missingId: -1);
}

public class GoodDice(long quantity, int id) : VelmoraGood(GOOD_DICE, quantity, id)
{
    public const string GOOD_DICE = "D";

    public GoodDice() : this(0, 0) { }

    protected override void Read(JsonObject item) => ReadCounted(item, missingId: -1);
}

public class GoodPicker(long quantity, int id) : VelmoraGood(GOOD_PICKER, quantity, id)
{
    public const string GOOD_PICKER = "PR";

    public GoodPicker() : this(0, 0) { }

    protected override void Read(JsonObject item) => ReadCounted(item, missingId: -1);
}
