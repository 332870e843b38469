namespace Velmora.Bits.SharedAssets;

/// <summary>Describes one picture that holds many; all measures are pixels.</summary>
public sealed record TextureAtlas(string id, int width, int height, List<SubTexture> subTextures);

public sealed record SubTexture(string name, int width, int height, int x, int y, bool rotated = false);
