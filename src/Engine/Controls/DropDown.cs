namespace Engine;

/// <summary>Shows the chosen one of several options, and on a click a list of all, above everything else.</summary>
public sealed class DropDown : Button, IKeys
{
    private int chosen;
    private OpenList? list;

    /// <summary>The player or the game chose another option.</summary>
    public event Action<int>? Changed;

    public IReadOnlyList<string> Options
    {
        get;
        set
        {
            field = value;
            if (IsCreated)
                ShowChosen();
        }
    } = [];

    /// <summary>Counted from 0; -1 for none.</summary>
    public int Chosen
    {
        get => chosen;
        set
        {
            if (chosen == value)
                return;
            chosen = value;
            if (!IsCreated)
                return;
            ShowChosen();
            Host.Raise(Changed, value);
        }
    }

    /// <summary>The list's frame; what is in option goes into its scroll view.</summary>
    public Template ListLook { get; set; } = null!;

    /// <summary>A toggle for each option.</summary>
    public Template OptionLook { get; set; } = null!;

    public bool IsOpen => list != null;

    public void Open()
    {
        if (!IsOpen && Options.Count > 0)
            list = new OpenList(this);
    }

    public void Close()
    {
        list?.Dispose();
        list = null;
    }

    protected override void OnClick()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    protected internal override void OnCreated()
    {
        base.OnCreated();
        ShowChosen();
    }

    protected internal override void OnDisabled()
    {
        Close();
        base.OnDisabled();
    }

    bool IKeys.OnKeyDown(KeyPress key)
    {
        var next = chosen + (key.Key == KeyCode.Down ? 1 : key.Key == KeyCode.Up ? -1 : 0);
        if (next == chosen || !CanBeUsed)
            return false;
        Chosen = Math.Clamp(next, 0, Options.Count - 1);
        return true;
    }

    private void ShowChosen() => Caption = chosen >= 0 && chosen < Options.Count ? Options[chosen] : "";
}
