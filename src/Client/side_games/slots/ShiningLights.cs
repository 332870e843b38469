using System.Collections;
using Engine;

namespace sideGames;

/// <summary>A chain of lamps that shine in a pattern.</summary>
[Element]
public sealed class ShiningLights : Component
{
    public enum State { Off = 0, AllOn = 1, Alternating = 2, Follow = 3, DoubleFollow = 4, QuadFollow = 5, Flashing = 6 }

    private Routine? currentRoutine;

    /// <summary>Seconds of a step.</summary>
    public float _speed = .4f;

    /// <summary>What is seen of each lamp that shines, in the order of the chain.</summary>
    public List<Node> _lights = [];

    public State state;

    protected override void OnStarted() => SetState(state);

    public void SetState(State state)
    {
        currentRoutine?.Stop();
        SwitchAll(false);
        this.state = state;
        currentRoutine = state switch
        {
            State.Alternating => Run(Alternate()),
            State.Flashing => Run(Flash()),
            State.Follow => Run(Follow(1)),
            State.DoubleFollow => Run(Follow(2)),
            State.QuadFollow => Run(Follow(4)),
            _ => null,
        };
        if (state == State.AllOn)
            SwitchAll(true);
    }

    private void SwitchAll(bool isOn) => _lights.ForEach(light => light.Active = isOn);

    private IEnumerator Alternate()
    {
        for (var lit = 0; ; lit = 1 - lit)
        {
            foreach (var (place, light) in _lights.Index())
                light.Active = place % 2 == lit;
            yield return Wait.Seconds(_speed);
        }
    }

    private IEnumerator Flash()
    {
        for (var isOn = true; ; isOn = !isOn)
        {
            SwitchAll(isOn);
            yield return Wait.Seconds(_speed);
        }
    }

    /// <summary>Lamps that run around, evenly spread over the chain.</summary>
    private IEnumerator Follow(int lamps)
    {
        var count = _lights.Count;
        if (count == 0 || count < lamps / 2)
            yield break;
        var places = Enumerable.Range(0, lamps).Select(lamp => count * lamp / lamps).ToArray();
        while (true)
        {
            for (var lamp = 0; lamp < lamps; lamp++)
            {
                _lights[places[lamp]].Active = true;
                // A chain of one lamp has no other to switch off.
                if (count > 1)
                    _lights[(places[lamp] + count - 1) % count].Active = false;
                places[lamp] = (places[lamp] + 1) % count;
            }
            yield return Wait.Seconds(_speed / count * Math.PI);
        }
    }
}
