using System.Text;

namespace Engine.Tests;

public sealed class ClipTemplateTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public ClipTemplateTests()
    {
        host.Services.Set(new Templates(host));
        host.Templates.Elements.Add(typeof(ClipTemplateTests).Assembly);
    }

    public void Dispose() => host.Dispose();

    private Node Open(params (string Name, string Text)[] files)
    {
        host.Templates.Add("test", files.Select(file => KeyValuePair.Create(file.Name + ".xml", () => (Stream)new MemoryStream(Encoding.UTF8.GetBytes(file.Text)))));
        return host.Templates.Open("screen", host.Scenes.Open("Test", SceneContent.From(_ => { })).Root);
    }

    [Fact]
    public void ClipsMoveAndCallWhatTheTemplateNames()
    {
        var screen = Open(
            ("frame", """
                <Node>
                  <Slot/>
                  <Clip name="Show" length="9" start="true"/>
                  <Clip name="Hide" length="1"><enter when="away"/><move Group.opacity="0 1, 1 0 linear"/></Clip>
                </Node>
                """),
            ("screen", """
                <Frame view="AskView">
                  <Label name="Title" words="Hi"/>
                  <Knob name="Yes" x="5"/>
                  <Clip name="Show" length="1" start="true">
                    <move node="Title" x="0 0, 1 100 linear" scale="0 0, 1 4 linear" letters="0 10, 1 20 linear" tint.alpha="0 0, 1 1 linear"/>
                    <call time="0.5" do="Show(3)"/>
                    <next to="Rest" atEnd="true"/>
                  </Clip>
                  <Clip name="Rest" length="0"/>
                </Frame>
                """));
        var view = screen.Get<AskView>()!;
        view.Told.Clear();
        host.Run(.4);
        Assert.Empty(view.Told);
        host.Run(.1 + 1.0 / 60);
        Assert.Equal(["show 3"], view.Told);
        var title = view.m_title;
        Assert.Equal([50, 2, 2, 15, .5f], new[] { title.Node.X, title.Node.Scale.X, title.Node.Scale.Y, title.Letters, title.Opacity }, (a, b) => MathF.Abs(a - b) < a * .05f);
        host.Run(1);
        var animator = screen.Get<Animator>()!;
        Assert.Equal(("Rest", 100), (animator.State, title.Node.X));
        animator.SetTrigger("away");
        host.Run(2);
        Assert.Equal(("Hide", 0), (animator.State, screen.Get<Group>()!.Opacity));
    }

    [Fact]
    public void WhatAClipCannotFindIsTold()
    {
        var fault = Assert.Throws<ContentException>(() => Open(("screen", """
            <Node>
              <Label name="Title"/>
              <Label name="Title"><Label name="Note"/></Label>
              <Clip name="Show" lenght="1">
                <move node="Titel" x="0 1"/>
                <move node="Title" x="0" lettres="0 1"/>
                <move node="Note" x="0 1"/>
                <call time="1" do="Finsh"/>
                <next to="Hide"/>
                <next to="Show" when="!"/>
                <mvoe/>
              </Clip>
            </Node>
            """)));
        Assert.Equal("""
            (4,4): there is no clip 'Hide' to go on with. There is Show.
            (4,21): Clip has no 'lenght'. Did you mean 'length'?
            (5,11): there is no node 'Titel'. Did you mean 'Title'?
            (6,24): x can't follow '0': '0' is no curve. Write keys such as '0 0, 0.2 1.1 out': time, value and, if wanted, the ease that leads there.
            (6,30): Label has no 'lettres' that can be set. Did you mean 'Letters'?
            (7,23): the clip would take another node 'Title': give this one a name of its own.
            (8,20): the clip: no component on this node or above has the operation 'Finsh'. Did you mean 'Finish'?
            (10,21): '!' is no condition. Write a trigger 'name', a switch 'name=true' or a number 'name>2', without blanks.
            (11,6): a clip has no 'mvoe'. Did you mean 'move'?
            """, fault.Message.Replace("test/screen.xml", ""));
    }
}
