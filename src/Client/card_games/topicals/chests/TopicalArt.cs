using Engine;

namespace cardGames.topicals.models;

/// <summary>One kind of chest as its bundle brings it.</summary>
/// <param name="name">The kind's id.</param>
/// <param name="sprite">The name of its picture.</param>
/// <param name="chestObject">The chest that moves; null if there is only a picture.</param>
public sealed record NamedSprite(string name, string sprite, Template? chestObject);

/// <summary>An event's own icons. Without one the default icon is shown.</summary>
public sealed record TopicalSprites(string? SmallTopicalIcon = null, string? LargeTopicalIcon = null);
