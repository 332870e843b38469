using Engine;

namespace rummy.views;

/// <summary>What travels with the winner's last tile: its trail, and the sparks and the wave of its slam.</summary>
[Element]
public sealed class LastTileParticles : Component
{
    public Particles slam = null!;
    public Particles trail = null!;

    public void Slam()
    {
        trail.Stop();
        slam.Play();
        Node.Get<Animator>()!.Play("Slam");
    }
}
