using SkiaSharp;

namespace Engine.Tests;

public sealed class ParticlesTests : IDisposable
{
    private readonly HeadlessHost host = new(192, 108);
    private readonly Node root;

    public ParticlesTests() => root = host.Scenes.Open("Test", SceneContent.From(_ => { })).Root;

    public void Dispose() => host.Dispose();

    private Particles Add(Action<Particles> set) => new Node(root, "Sparks").Add(set);

    private byte[] Pixels()
    {
        using var picture = host.Picture();
        using var pixels = SKBitmap.FromImage(picture);
        return pixels.Bytes;
    }

    [Fact]
    public void TheSameSeedGivesTheSamePictureHoweverLongTheStepsAre()
    {
        var sparks = Add(p => (p.Burst, p.Rate, p.Duration, p.Life, p.PieceSize, p.Drag, p.Trail) = (20, 50, .3, new(2, 3), 60, 1, .1f));
        host.Run(.6);
        var first = Pixels();
        Assert.Contains(first, part => part is > 20 and < 255);
        sparks.Play();
        for (var i = 0; i < 6; i++)
            host.Step(.1);
        var differing = first.Zip(Pixels()).Count(pair => Math.Abs(pair.First - pair.Second) > 2);
        Assert.InRange(differing, 0, first.Length / 1000);
        sparks.Seed = 2;
        sparks.Play();
        host.Run(.6);
        Assert.InRange(first.Zip(Pixels()).Count(pair => Math.Abs(pair.First - pair.Second) > 2), first.Length / 100, first.Length);
    }

    [Fact]
    public void OneShotsTellOnceThatTheLastIsGone()
    {
        var ended = 0;
        var sparks = Add(p => (p.Burst, p.Life) = (5, new(.2f, .4f)));
        sparks.Ended += () => ended++;
        host.Run(.15);
        Assert.True(sparks.IsPlaying && ended == 0);
        host.Run(1);
        Assert.Equal((false, 1), (sparks.IsPlaying, ended));
        sparks.Rate = 20;
        sparks.Play();
        host.Run(1);
        sparks.Stop();
        host.Run(.5);
        Assert.Equal((false, 2), (sparks.IsPlaying, ended));
    }

    [Fact]
    public void WhatStaysBehindKeepsItsPlaceAndAGroupFadesAllOfIt()
    {
        var sparks = Add(p => (p.Burst, p.Life, p.Speed, p.PieceSize, p.Shape, p.Aging, p.StaysBehind) = (1, 9, 0, 200, ParticleShape.Disc, [], true));
        sparks.Node.Scale = new(2);
        sparks.Play();
        sparks.Node.X = 600;
        sparks.Node.Add<Group>(g => g.Opacity = .5f);
        _ = new Node(sparks.Node, "Other").Add<Particles>();
        host.Step(.01);
        using var picture = host.Picture();
        using var pixels = SKBitmap.FromImage(picture);
        SKColor At(float x) => pixels.GetPixel((int)((960 + x) * host.Density), 54);
        Assert.Equal(SKColors.Black, At(600));
        Assert.InRange(At(0).Red, 126, 129);
        Assert.InRange(At(180).Red, 126, 129);
        Assert.Equal(SKColors.Black, At(220));
    }

    [Fact]
    public void WhatFliesIntoAWindowIsSeenThere()
    {
        var sparks = Add(p => (p.Burst, p.Life, p.Speed, p.Direction, p.Spread, p.PieceSize, p.Shape, p.Aging) = (1, 9, 1000, 0, 0, 200, ParticleShape.Disc, []));
        new Node(sparks.Node.Parent!, "Window", window =>
        {
            window.Size = new(400, 400);
            window.Add<Mask>();
        }).Attach(sparks.Node);
        sparks.Node.X = -500;
        sparks.Play();
        for (var i = 0; i < 5; i++)
            host.Step(.1);
        Assert.Equal(SKColors.White, host.ColorAt(960, 540));
    }

    [Fact]
    public void FlyingParticlesAllocateNothing()
    {
        Add(p => (p.Rate, p.Life, p.Prewarm, p.Trail) = (200, 1, 2, .05f));
        using var surface = SKSurface.Create(new SKImageInfo(192, 108));
        void Frames()
        {
            for (var i = 0; i < 100; i++)
            {
                host.Step(.01);
                host.Draw(surface.Canvas);
            }
        }
        Allocations.None(Frames);
    }
}
