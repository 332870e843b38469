using System.Collections;
using cardGames.models;
using cardGames.views;
using common.models;
using Engine;
using static common.models.MAvatarModel;

namespace cardGames;

/// <summary>One section of choices in the avatar creator: a title above a grid. It fills a few cells in each frame, and reuses them.</summary>
[Element]
public sealed class ACCategorySection : Component
{
    public enum SectionType { None, SkinToneSection, GenderSection, FaceSection, ShapeSection, ManikinOwnedSection, ManikinLockedSection }

    private const int CellsPerStep = 4;
    private const int ITEMS_IN_ROW = 4;

    private static readonly ItemType[] featuredTypes = [ItemType.Accessory, ItemType.Hair, ItemType.Outfit, ItemType.Trophy, ItemType.Costume];

    public Node m_grid = null!;
    public Text m_count = null!;
    public Node m_arrow = null!;
    public Template m_faceCell = null!;
    public Template m_figureCell = null!;
    public Template m_emptyCell = null!;

    /// <summary>Each type of items has its own cells, because a cell shows its last pictures until the new ones are there.</summary>
    private readonly Dictionary<(Template, ItemType), List<Node>> pools = [];
    private SectionType m_sectionType;
    private ItemType m_itemType;
    private (SectionType, ItemType, GenderType) shownChoices;
    private Routine? build;
    private bool isBuilding;

    /// <summary>Called at the end of a build with <see cref="ItemsShowing"/>.</summary>
    public Action<bool>? OnDoneLoading { get; set; }

    /// <summary>True if the section shows an item. The cell that takes an item off doesn't count.</summary>
    public bool ItemsShowing { get; private set; }

    private static MAvatarModel Copy => MAvatarController.Instance.TempAvatarModel;

    private bool IsCollapsible => m_sectionType is SectionType.ManikinOwnedSection or SectionType.ManikinLockedSection;

    private IEnumerable<ACItem> Cells => m_grid.Children.Where(cell => cell.Active).Select(cell => cell.Get<ACItem>()).OfType<ACItem>();

    public void SetData(SectionType sectionType, ItemType itemType)
    {
        isBuilding = false;
        Node.Active = true;
        m_sectionType = sectionType;
        m_itemType = itemType;
        Build();
    }

    public void SetFeaturedData() => SetData(SectionType.None, ItemType.Featured);

    public void Button_Collapse_Expand()
    {
        if (IsCollapsible && !isBuilding)
            Expand(!m_grid.Active);
    }

    public void UpdateIndication(MAvatarModel model, bool fullChange)
    {
        // A hidden panel is built anew when its tab is chosen.
        if (Node.Parent is not { IsActive: true })
            return;
        if (fullChange)
        {
            SetData(m_sectionType, m_itemType);
            return;
        }
        foreach (var cell in Cells)
            cell.Follow(model);
    }

    protected override void OnCreated()
    {
        var copy = Copy;
        copy.OnModelChanged += UpdateIndication;
        AtEnd(() => copy.OnModelChanged -= UpdateIndication);
    }

    // Hiding the popup ends the routine of a build.
    protected override void OnEnabled()
    {
        if (isBuilding)
            Build();
    }

    private static IEnumerable<MavatarItem> Available(ItemType type)
    {
        var store = ModelManager.Instance;
        return store.AvatarData.GetItemCategories(type, Copy.Gender == GenderType.Male ? GenderType.Male : GenderType.Female)[0]
            .Where(item => string.IsNullOrEmpty(item.InventoryID) || store.Inventory.HasItem(item.InventoryID));
    }

    private void Build()
    {
        build?.Stop();
        Expand(true);
        m_arrow.Active = IsCollapsible;
        // A title that folds nothing is no button, and leaves the pointer to what lies around it.
        m_arrow.Parent!.GetOrAdd<Group>().Blocks = IsCollapsible;
        m_count.Content = "";
        if (m_sectionType is SectionType.GenderSection or SectionType.SkinToneSection)
        {
            UpdateIndication(Copy, fullChange: false);
            return;
        }
        // The same choices stay and are filled anew one by one, so that the shelf doesn't lose the place to which the player has scrolled it.
        var choices = (m_sectionType, m_itemType, Copy.Gender);
        if (choices != shownChoices)
            HideCells(from: 0);
        shownChoices = choices;
        isBuilding = true;
        ItemsShowing = false;
        build = Run(m_sectionType == SectionType.ShapeSection ? FillShapes() : FillItems());
    }

    private List<MavatarItem> ItemsToShow()
    {
        var order = new NewAndLevelComparer();
        if (m_itemType == ItemType.Featured)
            return [.. featuredTypes.SelectMany(type => Available(type).Where(item => item.Featured && !ACItem.IsLocked(item)).Order<MavatarItem>(order))];
        var showsLocked = m_sectionType == SectionType.ManikinLockedSection;
        var items = Available(m_itemType).Where(item => ACItem.IsLocked(item) == showsLocked).ToList();
        if (!showsLocked && items.Count > 0 && m_itemType is ItemType.Accessory or ItemType.Trophy or ItemType.Costume)
            items.Add(new("") { ItemType = m_itemType });
        items.Sort(order);
        return items;
    }

    private IEnumerator FillItems()
    {
        var items = ItemsToShow();
        if (IsCollapsible)
            m_count.Content = $"{items.Count(item => item.ID != "")}";
        foreach (var (index, item) in items.Index())
        {
            var cell = Take(item.ItemType == ItemType.Face ? m_faceCell : m_figureCell, index).Get<ACItem>()!;
            cell.SetData(item);
            cell.Follow(Copy);
            if ((index + 1) % CellsPerStep == 0)
                yield return Wait.Step;
        }
        Finish(items.Count);
    }

    private IEnumerator FillShapes()
    {
        var shapes = Enum.GetValues<HeadShapeType>();
        foreach (var (index, shape) in shapes.Index())
        {
            yield return Wait.Step;
            Take(m_faceCell, index).Get<ACFaceItem>()!.SetShapeData(shape);
        }
        Finish(shapes.Length);
    }

    private void Finish(int cells)
    {
        var places = cells;
        for (; places % ITEMS_IN_ROW != 0; places++)
            Take(m_emptyCell, places);
        HideCells(places);
        isBuilding = false;
        ItemsShowing = cells > 0;
        Node.Active = ItemsShowing;
        OnDoneLoading?.Invoke(ItemsShowing);
    }

    private void HideCells(int from)
    {
        foreach (var cell in m_grid.Children.Skip(from))
            cell.Active = false;
    }

    /// <summary>The cell of that kind which is shown at that place of the grid, or else a spare or new one.</summary>
    private Node Take(Template kind, int index)
    {
        if (!pools.TryGetValue((kind, m_itemType), out var pool))
            pools[(kind, m_itemType)] = pool = [];
        if (m_grid.Children.ElementAtOrDefault(index) is { Active: true } shown && pool.Contains(shown))
            return shown;
        if (pool.Find(spare => !spare.Active) is not { } cell)
        {
            cell = kind.Open(m_grid);
            pool.Add(cell);
        }
        cell.MoveTo(index);
        cell.Active = true;
        return cell;
    }

    private void Expand(bool show)
    {
        m_grid.Active = show;
        m_arrow.Turn = show ? 0 : 180;
    }
}
