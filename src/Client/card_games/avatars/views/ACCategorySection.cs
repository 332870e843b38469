using Engine;

namespace cardGames;

/// <summary>One section of choices in the avatar creator.</summary>
public sealed class ACCategorySection : Component
{
    public enum SectionType { None, SkinToneSection, GenderSection, FaceSection, ShapeSection, ManikinOwnedSection, ManikinLockedSection }
}
