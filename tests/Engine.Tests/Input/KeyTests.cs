using SkiaSharp;

namespace Engine.Tests;

public sealed class KeyTests : InputScene
{
    private class Control(List<string> told) : Component, ISelectable, ISubmit
    {
        public void OnSelected() => told.Add($"+{Node.Name}");
        public void OnDeselected() => told.Add($"-{Node.Name}");
        public void OnSubmit() => told.Add($"{Node.Name}!");
    }

    private sealed class Field(List<string> told) : Control(told), IKeys, ITextInput
    {
        private readonly List<string> told = told;

        public SKRect Caret => new(10, 20, 12, 60);
        public void OnTextTyped(string text) => told.Add(text);
        public void OnTextComposed(string text, int start, int length) => told.Add($"({text}:{start},{length})");

        public bool OnKeyDown(KeyPress key)
        {
            if (key is not { Key: KeyCode.V, IsCommand: true })
                return false;
            told.Add(Host.Input.Clipboard.Text);
            return true;
        }
    }

    private static readonly Modifiers CommandKey = OperatingSystem.IsMacOS() ? Modifiers.Meta : Modifiers.Control;

    [Fact]
    public void TheSelectedNodeIsToldWhenItLosesTheSelection()
    {
        var a = Pane(root, "A", 0, new Control(told));
        var b = Pane(root, "B", 200, new Control(told));
        host.Click(a);
        host.Click(b);
        Assert.Equal("+A -A +B", Told);
        host.Click(At(300, 100));
        Assert.Equal("-B", Told);
        host.Input.Select(a);
        a.Active = false;
        Assert.Equal("+A -A", Told);
        host.Input.Select(a);
        Assert.Null(host.Input.Selected);
        host.Input.Select(b);
        b.DestroyNow();
        Assert.Equal("+B -B", Told);
    }

    [Fact]
    public void TabFollowsTheTreeAndLeavesOutWhatThePointerCouldNotUse()
    {
        var group = new Group();
        Pane(root, "A", 0, new Control(told));
        Pane(Pane(root, "Row", 200, group), "B", 0, new Control(told));
        Pane(root, "C", 400, new Control(told));
        Pane(root, "Outside", 5000, new Control(told));
        for (var i = 0; i < 4; i++)
            host.PressKey(KeyCode.Tab);
        Assert.Equal("+A -A +B -B +C -C +A", Told);
        Assert.True(host.Input.IsSelectedByKeys);
        host.PressKey(KeyCode.Tab, Modifiers.Shift);
        Assert.Equal("-A +C", Told);
        group.Reacts = false;
        host.PressKey(KeyCode.Tab, Modifiers.Shift);
        Assert.Equal("-C +A", Told);
        host.PressKey(KeyCode.Enter);
        host.PressKey(KeyCode.Space);
        Assert.Equal("A! A!", Told);
        Pane(root, "Popup").Size = new(1920, 1080);
        host.PressKey(KeyCode.Enter);
        host.PressKey(KeyCode.Tab);
        Assert.Equal("", Told);
    }

    [Fact]
    public void TextGoesToTheSelectedFieldAndKeysThatItLeavesGoOn()
    {
        var others = new List<KeyCode>();
        host.Input.KeyPressed += key => others.Add(key.Key);
        host.Input.Clipboard.Text = "pasted";
        var field = Pane(root, "Field", 0, new Field(told));
        host.Type("lost");
        Assert.Null(host.Input.TextInput);
        host.Click(field);
        Assert.Equal(new SKRect(920, 510, 922, 550), host.Input.Caret);
        host.Input.TextComposed("に", 0, 1);
        host.Input.TextComposed("", 0, 0);
        host.Type("日本");
        host.PressKey(KeyCode.V, CommandKey);
        host.PressKey(KeyCode.Space);
        host.PressKey(KeyCode.F5);
        Assert.Equal("+Field (に:0,1) (:0,0) 日本 pasted", Told);
        Assert.Equal([KeyCode.F5], others);
    }

    [Fact]
    public void TheBackKeyGoesToTheNewestActiveHandlerThatTakesIt()
    {
        Component Popup(string name, bool takes)
        {
            var popup = new Control(told);
            Pane(root, name, 0, popup);
            host.Input.HandleBack(popup, () =>
            {
                told.Add(name);
                return takes;
            });
            return popup;
        }
        Popup("Lobby", true);
        Popup("Shop", true);
        var hint = Popup("Hint", false);
        var question = Popup("Question", true);
        host.PressKey(KeyCode.Escape);
        question.Node.Active = false;
        host.PressKey(KeyCode.Escape);
        Assert.Equal("Question Hint Shop", Told);
        hint.Node.DestroyNow();
        root.Find("Shop")!.DestroyNow();
        host.PressKey(KeyCode.Escape);
        Assert.Equal("Lobby", Told);
    }
}
