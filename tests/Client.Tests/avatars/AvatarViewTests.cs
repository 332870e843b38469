/*
 * Drives a real MAvatarView in a simulated game and checks what it shows for a model, a mood or a
 * chat message. Layers turns the visible pictures into one string, back to front, or "loading"
 * while the body is transparent, and most tests compare that string. The view loads and animates
 * in game time, which passes only when a test runs the world. A test therefore sets a model or
 * trigger, runs the world for a chosen time and then looks; reading without a run shows what is
 * there at once.
 */
using cardGames;
using cardGames.views;
using Engine;
using LocalServer;
using static cardGames.views.MAvatarView;

namespace Client.Tests;

public sealed class AvatarViewTests : IDisposable
{
    private const string Person = "bust/female-light outfit/female-jumper head/female-medium-light face/female-bright-smile hair/female-swept-brown";
    /// <summary>
    /// Long hair is drawn in two parts, and the back part comes first because the strings run from
    /// back to front.
    /// </summary>
    private const string DefaultWoman = "hair/female-swept-brown-back " + Person;

    private readonly TestWorld world = new();
    private readonly TestGame game;
    private readonly MAvatarView view;

    public AvatarViewTests()
    {
        // The order matters: Open needs the joined game's templates, and the wardrobe is loaded
        // before a view asks for items.
        game = world.Join();
        game.LoadWardrobe();
        view = Open();
    }

    /// <summary>The pictures that can be seen, back to front.</summary>
    private string Layers => view.avatarBody.Opacity == 0 ? "loading" : string.Join(' ', view.Node.AllBelow<Picture>(onlyActive: true)
        .Select(picture => picture.Image != null ? "photo" : picture.Art?.Split('/', 2)[1]).OfType<string>().Distinct());

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Mode 1 shows the avatar, 2 the photo and 3 both. The last six fields are hair, face, outfit,
    /// accessory, trophy and costume; an empty or unlisted ID falls back to the default or to
    /// nothing. A costume replaces the whole person, while a trophy stays visible behind a costume
    /// or a photo.
    /// </summary>
    [Theory]
    [InlineData(1, "1|1|0|||||||", DefaultWoman)]
    [InlineData(1, "2|9|9||1_gone|1_gone|1_gone|1_gone|1_gone|1_gone", DefaultWoman)]
    [InlineData(1, "0|2|2||1_hm50|1_fm02|1_om06|1_au01|1_bu02|", "trophy/library hair/male-locs-black-back bust/male-dark outfit/male-suit head/male-fat-dark "
        + "face/male-full-beard-fat hair/male-locs-black accessory/round-glasses hair/male-locs-black-front")]
    [InlineData(1, "1|1|0||1_hf01|1_ff01|1_of01|1_au01|1_bu02|3_cu02", "trophy/library costume/fox-bust costume/fox")]
    [InlineData(2, "1|1|0||1_hf01|1_ff01|1_of01|1_au01|1_bu02|3_cu02", "trophy/library photo")]
    [InlineData(3, "1|1|0|||||||", DefaultWoman + " photo")]
    public void LayersLieInTheirOrderAfterAnyEarlierModel(int mode, string fields, string layers)
    {
        // This earlier model fills the photo, costume and item slots, so a layer that the next
        // model fails to clear would turn up in the result.
        view.SetAvatarModel(SampleAvatars.Read("""{"me":3,"fID":"100003","d":"1|0|1||1_hf10|1_ff03|1_of02|1_af01|1_bu01|3_cu01"}"""));
        world.Run(.5);
        view.SetAvatarModel(SampleAvatars.Read($$"""{"me":{{mode}},"fID":"100001","d":"{{fields}}"}"""));
        world.Run(.5);
        Assert.Equal(layers, Layers);
    }

    [Fact]
    public void BuiltInItemsAreThereAtOnceAndOnlyTheLatestModelIsFollowed()
    {
        var former = SampleAvatars.Tobias;
        var latest = SampleAvatars.Read("Ann", "1|1|0||1_hf01|1_ff01|1_of01|||");
        view.SetAvatarModel(former);
        view.SetAvatarModel(latest);
        // The view has moved on to another model, so an event from the former one must not redraw
        // it. No time passes in this test: items with the prefix 1_ are drawn within the call.
        former.FireOnModelChangedEvent(false);
        Assert.Equal((DefaultWoman, false), (Layers, view.loadingIndication.Active));
        latest.Accessory = new("1_au01");
        latest.FireOnModelChangedEvent(false);
        Assert.Equal(DefaultWoman + " accessory/round-glasses", Layers);
    }

    [Fact]
    public void WhatAnOlderRedrawAskedForIsCountedButDropped()
    {
        world.Faults.Add(Fault.Delay(Target.Content("*_2.bundle"), seconds: 3));
        world.Faults.Add(Fault.Delay(Target.Web("/social/100001/*"), seconds: 3));
        view.SetAvatarModel(SampleAvatars.Read("""{"me":3,"fID":"100001","d":"1|1|0||2_hf58|||||"}"""));
        view.SetAvatarModel(SampleAvatars.Read("""{"me":3,"fID":"100003","d":"1|1|0|||||4_au11||"}"""));
        world.Run(1);
        // Only the first model's hair bundle and photo are delayed, yet the view still waits after
        // the second model is set: requests of an older redraw count until they are answered.
        Assert.Equal(("loading", true), (Layers, view.loadingIndication.Active));
        world.Run(3);
        Assert.Equal(DefaultWoman + " accessory/crown figure/unknown", Layers);
        // The number before the underscore in an item ID names its bundle. The late bundle 2
        // serves no current item and is not kept, while bundle 4 holds the crown.
        Assert.Equal((false, true), (MAvatarController.Instance.IsBundleLoaded("2"), MAvatarController.Instance.IsBundleLoaded("4")));
        view.MAvatarModel!.FireOnModelChangedEvent(false);
        Assert.False(view.IsLoading);
    }

    [Theory]
    [InlineData(FaultKind.Missing)]
    [InlineData(FaultKind.Damage)]
    [InlineData(FaultKind.Silence)]
    public void ItemsThatNeverComeLeaveTheDefaultPerson(FaultKind kind)
    {
        world.Faults.Add(new(Target.Content("*.bundle"), kind));
        view.SetAvatarModel(SampleAvatars.Read("Ann", "1|1|0||2_hf58|77_unlisted|2_of14||4_bu09|3_cu02"));
        // The wait follows the view's own state, as the three kinds of fault need not end equally
        // soon. The costume does not arrive either, so the person it would have covered must
        // appear.
        world.RunUntil(() => !view.IsLoading, gameSeconds: 200);
        Assert.Equal(DefaultWoman, Layers);
        Assert.Contains(game.Host.TakeErrors(), error => error.Text.Contains("77_unlisted"));
    }

    [Fact]
    public void ClosedAvatarsLeaveNothingBehindAlsoWhileTheyLoad()
    {
        var model = SampleAvatars.Read("""{"me":3,"fID":"100001","d":"1|1|0||2_hf58|1_ff01|1_of01|4_au11||"}""");
        Assert.Empty(game.Host.FindLeaks(() =>
        {
            // With 0 the avatar is destroyed while its bundles are under way, with .5 after a
            // while of loading. The model outlives both views, so a handler left on its event
            // would keep a destroyed view in memory.
            foreach (var seconds in new[] { 0, .5 })
            {
                var other = Open();
                other.SetAvatarModel(model);
                model.FireOnModelChangedEvent(false);
                other.ShowChat("Hello");
                world.Run(seconds);
                other.Node.Destroy();
                world.Run(.5);
            }
        }));
        Assert.Equal(1, game.Host.TakeCensus().Bundles);
    }

    [Fact]
    public void TheDrawingOrderNeitherGrowsNorComesFromAnOlderRedraw()
    {
        view.m_messageDirection = MessageDirection.South;
        view.BaseSortingOrder = 20;
        for (var i = 0; i < 3; i++)
        {
            view.SetAvatarModel(SampleAvatars.Anouk);
            world.Run(.2);
        }
        // The canvas lies 30 above the base of 20. If each redraw added to the former result,
        // three would give 110.
        Assert.Equal(50, view.Node.AllBelow<Canvas>().Single().Order);
        view.SetAvatarModel(SampleAvatars.Anouk);
        view.m_messageDirection = MessageDirection.North;
        view.SetAvatarModel(SampleAvatars.Anouk);
        // No time has passed since the redraw that was asked for with South, so it could still
        // overwrite this order if its result were applied.
        view.OffsetSortingLayersToMinimum(5);
        world.Run(.2);
        Assert.Equal(5, view.Node.AllBelow<Canvas>().Single().Order);
    }

    [Theory]
    [InlineData("it ends")]
    [InlineData("the avatar is hidden")]
    [InlineData("the avatar takes cards")]
    [InlineData("a trigger has no clip")]
    public void AMoodHoldsBackOthersUntil(string end)
    {
        view.SetAvatarModel(SampleAvatars.Read("Ann", "1|1|0|||||||"));
        view.PlayAnimation(AvatarAnimationStateTrigger.Angry);
        world.Run(.1);
        view.PlayAnimation(AvatarAnimationStateTrigger.Sleepy);
        world.Run(.1);
        Assert.Equal(DefaultWoman.Replace("smile", "smile-angry") + " mood/angry", Layers);
        Assert.Contains("woman-angry", Assert.Single(game.Host.Sound.Sounds, sound => sound.Group == SoundGroup.Effects).Clip.Name);
        view.Node.Active = end != "the avatar is hidden";
        view.Node.Active = true;
        if (end == "the avatar takes cards")
            view.PlayTakeCardsAnim();
        // A mood that is cut short must be gone after .8 seconds; one that runs out gets 2.2,
        // which makes 2.4 since it began.
        world.Run(end is "it ends" or "a trigger has no clip" ? 2.2 : .8);
        if (end == "a trigger has no clip")
            view.PlayAnimation(AvatarAnimationStateTrigger.Direct);
        // The face may be in the middle of a blink at this moment, which is not what is tested.
        Assert.Equal(DefaultWoman, Layers.Replace("-blink", ""));
        view.PlayAnimation(AvatarAnimationStateTrigger.Crying);
        world.Run(.1);
        Assert.EndsWith("mood/crying", Layers);
    }

    [Fact]
    public void EveryTriggerEndsWithAnAvatarThatReactsAgain()
    {
        var hooks = new List<string>();
        view.SetAvatarModel(SampleAvatars.Read("Ann", "1|1|0|||||||"));
        view.AddArenaAvatarStartJumpListener(() => hooks.Add("jump"));
        view.AddArenaAvatarDroppedListener(() => hooks.Add("dropped"));
        foreach (var trigger in Enum.GetValues<AvatarAnimationStateTrigger>())
        {
            view.SetAnimationTrigger(trigger);
            world.Run(2.4);
            // The trigger is part of both tuples only so that a failure names it.
            Assert.Equal((trigger, DefaultWoman), (trigger, Layers.Replace("-blink", "")));
            view.PlayAnimation(AvatarAnimationStateTrigger.Crying);
            world.Run(.1);
            Assert.Equal((trigger, "avatar/mood/crying"), (trigger, view.m_mood.Art));
        }
        // Enum.GetValues sorts by numeric value, so this text depends on the numbering of the
        // triggers as well as on their hooks.
        Assert.Equal("jump dropped jump jump dropped", string.Join(' ', hooks));
    }

    [Fact]
    public void ABubbleFitsItsMessageAndStaysThreeSecondsFromTheLatest()
    {
        string Bubbles() => string.Join(' ', view.Node.AllBelow<ChatBubbleView>().Select(bubble => $"{bubble.Node.Name} {bubble.Node.Get<Canvas>()?.Order}"));
        view.ShowChat(new('a', 19));
        Assert.Equal("ChatBubbleSmall ", Bubbles());
        world.Run(2);
        view.ShowChat(new('a', 20), overrideOrder: 7);
        // The second message comes at 2 seconds, so this is 4.9: past the first bubble's three
        // seconds, but within the second's, which end at 5. The 20th letter is what calls for the
        // big bubble.
        world.Run(2.9);
        Assert.Equal("ChatBubbleBig 7", Bubbles());
        world.Run(.2);
        Assert.Equal("", Bubbles());
    }

    private MAvatarView Open() => game.Host.Templates.Find("Avatar").Open<MAvatarView>(game.Host.Root);
}
