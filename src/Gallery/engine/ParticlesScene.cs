/*
 * Opens a screen of particle effects from a template held in the code, and offers steps that play
 * them again. Effects that come in a burst are replayed by Play, while the comet is seen by flying
 * its node along a curve.
 */
using System.Text;
using Engine;

namespace Gallery.engine;

/// <summary>The theme's particles, each by its style alone.</summary>
public sealed class ParticlesScene : GalleryScene
{
    private const string Screen = """
        <Node fill="parent">
          <Particles name="Glitter" style="glitter" x="-560" y="-240" size="500 260"/>
          <Particles name="Sparks" style="sparks" x="-560" y="160"/>
          <Particles name="Comet" style="comet" x="-200" y="360"/>
          <Particles name="Confetti" style="confetti" x="520" y="300" size="60 10"/>
        </Node>
        """;

    public override void Build(Stage stage)
    {
        // The screen has to be registered before Open can find it by name.
        stage.Host.Templates.Add("gallery", [new("templates/gallery-particles.xml", () => new MemoryStream(Encoding.UTF8.GetBytes(Screen)))]);
        var screen = stage.Open("gallery-particles");
        // Effects with a Burst of 0 get no step of their own.
        foreach (var particles in screen.AllBelow<Particles>().Where(each => each.Burst > 0).ToArray())
            stage.Step(particles.Node.Name, particles.Play);
        var comet = screen.Find("Comet")!;
        comet.FlyAlong(Route.Smooth(new(860, 300), new(1400, 240)), 1.1, Ease.InOut);
        stage.Step("Comet", () => comet.FlyAlong(Route.Smooth(new(400, 200), new(760, 900)), 1.1, Ease.InOut));
    }
}
