using common.models;

namespace cardGames.models;

public enum ModularEndgameAvatarPositions { Undefined = -1, Leftmost, Left, Center, Right, Rightmost }

/// <summary>Who stands where at the end of a match.</summary>
public sealed class ModularEndgameAvatars
{
    public Dictionary<ModularEndgameAvatarPositions, ModularEndgameAvatarData?> Avatars { get; } = [];

    public int AvatarsCount() => Avatars.Count(avatar => avatar.Value != null && avatar.Key != ModularEndgameAvatarPositions.Undefined);

    public bool DoesAvatarDataExist(ModularEndgameAvatarPositions pos) => Avatars.GetValueOrDefault(pos) != null;
}

/// <param name="PlaceIcon">Art that tells the place.</param>
public sealed record ModularEndgameAvatarData(MAvatarModel AvatarModel, float Score, bool IsPlayer, string? PlaceIcon, bool IsSecondPlace);
