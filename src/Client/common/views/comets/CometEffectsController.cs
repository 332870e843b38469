using System.Collections;
using System.Numerics;
using Engine;

namespace common;

/// <summary>Flies trails of coins along a path, one coin after another, and reuses the coins.</summary>
public sealed class CometEffectsController
{
    /// <summary>One use of a coin. A callback may return the coin and send it off again, so a flight knows its own by identity.</summary>
    private sealed class Use(Stack<Node> pool)
    {
        public Stack<Node> Pool => pool;
    }

    private readonly IEffectsController _iEffectsController;
    private readonly Dictionary<string, CometTrail> cometTrailsTemplatesMap = [];
    private readonly Dictionary<string, Stack<Node>> objectPools = [];
    private readonly Dictionary<Node, Use> spawnedObjects = [];
    private readonly List<Routine> routines = [];

    public CometEffectsController(IEffectsController iEffectsController)
    {
        _iEffectsController = iEffectsController;
        if (iEffectsController == null)
            LoggerController.Error("CometEffectsController --> _iEffectsController is null");
    }

    /// <summary>Flies the trail of that name. What is left at zero or null stays as the pattern has it.</summary>
    /// <param name="startPosition">The corner of the rectangle in which the coins start.</param>
    /// <param name="endPosition">Replaces the first waypoint.</param>
    public void CreateTrail(string configName, Vector2 startPosition = default, Vector2 endPosition = default, int cometAmount = 0,
        Action? onTrailComplete = null, Action? onUnitReached = null)
    {
        if (GetTrailTemplate(configName) is not { } template)
        {
            LoggerController.Error($"There is no trail configuration '{configName}', so no coins fly. Add a CometTrail of that name to the effects' host.");
            return;
        }
        var trail = template.GetTrailData();
        if (IsGiven(startPosition))
            trail.startRect.Location = new(startPosition);
        if (IsGiven(endPosition))
            trail.waypoints = [endPosition, .. trail.waypoints.Skip(1)];
        if (cometAmount > 0)
            trail.coinAmount = cometAmount;
        trail.onTrailComplete = onTrailComplete ?? trail.onTrailComplete;
        trail.onUnitReached = onUnitReached ?? trail.onUnitReached;
        routines.RemoveAll(static routine => !routine.IsRunning);
        routines.Add(_iEffectsController.StartRoutine(FlyTrail(template, trail)));
    }

    public CometTrail? GetTrailTemplate(string templateName)
    {
        if (cometTrailsTemplatesMap.TryGetValue(templateName, out var template))
            return template;
        template = _iEffectsController.GetTrailTemplate(templateName);
        if (template == null)
            return null;
        template.Node.Active = false;
        return cometTrailsTemplatesMap[templateName] = template;
    }

    public Node Spawn(CometTrail cometTrail)
    {
        if (!objectPools.TryGetValue(cometTrail.templateName, out var pool))
            objectPools[cometTrail.templateName] = pool = [];
        var container = _iEffectsController._container;
        if (pool.TryPop(out var coin))
            container.Attach(coin, keepPlace: true);
        else
            coin = cometTrail.Node.Copy(container);
        coin.Active = true;
        spawnedObjects[coin] = new(pool);
        return coin;
    }

    /// <summary>Ends the coin's flight, without its callbacks, and puts it back into its pool.</summary>
    public void DespawnCoin(Node? coin)
    {
        if (coin == null || !spawnedObjects.Remove(coin, out var use) || !coin.IsAlive())
            return;
        // Tweens go on while a node is inactive: they would move the coin on its next flight.
        coin.CancelTweens();
        coin.Active = false;
        use.Pool.Push(coin);
    }

    /// <summary>Stops all trails and returns the coins that are in the air.</summary>
    public void DesroyAllEffects()
    {
        routines.ForEach(_iEffectsController.StopRoutine);
        routines.Clear();
        foreach (var coin in spawnedObjects.Keys.ToArray())
            DespawnCoin(coin);
    }

    private static bool IsGiven(Vector2 position) => position.LengthSquared() >= 1e-10;

    private static Route RouteOf(CometTrail.TrailData trail) => trail.pathType switch
    {
        PathType.CatmullRom => Route.Smooth(trail.waypoints),
        PathType.CubicBezier => Route.Curved([.. trail.waypoints.Chunk(3).SelectMany(stretch => stretch.Skip(1).Append(stretch[0]))]),
        _ => Route.Straight(trail.waypoints),
    };

    private IEnumerator FlyTrail(CometTrail template, CometTrail.TrailData trail)
    {
        var route = RouteOf(trail);
        for (var i = 0; i < trail.coinAmount; i++)
        {
            Fly(Spawn(template), trail, route, isLast: i == trail.coinAmount - 1);
            yield return Wait.Seconds(trail.unitDelay);
        }
    }

    private void Fly(Node coin, CometTrail.TrailData trail, Route route, bool isLast)
    {
        var use = spawnedObjects[coin];
        var area = trail.startRect;
        var random = coin.Host.Random;
        coin.CanvasPosition = new(area.X + random.NextSingle() * area.Width, area.Y + random.NextSingle() * area.Height);
        coin.Scale = new(trail.coinStartScale);
        var half = trail.duration / 2;
        coin.Sequence(scales => scales.Append(coin.ScaleTo(trail.coinMidScale, half)).Append(coin.ScaleTo(trail.coinEndScale, half)), trail.coinScaleEase);
        coin.FlyAlong(route, trail.duration, trail.ease).Then(() =>
        {
            coin.Host.Raise(trail.onUnitReached);
            if (isLast)
                coin.Host.Raise(trail.onTrailComplete);
            if (spawnedObjects.GetValueOrDefault(coin) == use)
                DespawnCoin(coin);
        });
    }
}
