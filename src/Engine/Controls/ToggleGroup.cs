namespace Engine;

/// <summary>Keeps one of the toggles below its node on, and shows the page that belongs to it.</summary>
[Element]
public sealed class ToggleGroup : Component
{
    private int chosen = -1;

    /// <summary>Another toggle is on; tells which, or -1 for none.</summary>
    public event Action<int>? Changed;

    /// <summary>Which toggle is on, counted from 0; -1 for none.</summary>
    public int Chosen
    {
        get => chosen;
        set
        {
            if (!IsCreated)
                chosen = value;
            else if (Toggles.ElementAtOrDefault(value) is { } toggle)
                toggle.On = true;
            else
                Choose(-1);
        }
    }

    /// <summary>A click on the one that is on turns it off.</summary>
    public bool AllowsNone { get; set; }

    /// <summary>Of these only the one is shown that has the chosen toggle's number.</summary>
    public Node[] Pages { get; set; } = [];

    private IEnumerable<Toggle> Toggles => Node.AllBelow<Toggle>();

    protected internal override void OnCreated()
    {
        var toggles = Toggles.ToList();
        if (chosen < 0)
            chosen = toggles.FindIndex(toggle => toggle.On);
        if (chosen < 0 && !AllowsNone)
            chosen = 0;
        TurnOthersOff();
        if (chosen >= 0 && chosen < toggles.Count)
            toggles[chosen].On = true;
        ShowPage();
    }

    internal void TakeChange(Toggle toggle)
    {
        if (!IsCreated)
            return;
        var index = Toggles.ToList().IndexOf(toggle);
        if (toggle.On)
            Choose(index);
        else if (index == chosen)
            Choose(-1);
    }

    private void Choose(int index)
    {
        if (chosen == index)
            return;
        chosen = index;
        TurnOthersOff();
        ShowPage();
        Host.Raise(Changed, chosen);
    }

    private void TurnOthersOff()
    {
        var index = 0;
        foreach (var toggle in Toggles.ToList())
        {
            if (index++ != chosen)
                toggle.On = false;
        }
    }

    private void ShowPage()
    {
        for (var i = 0; i < Pages.Length; i++)
            Pages[i].Active = i == chosen;
    }
}
