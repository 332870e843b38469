/*
 * Tests that a family is found whatever its case, that 640 gives the weight 600, and that an
 * unknown family falls back to Inter.
 */
namespace Engine.Tests;

public sealed class FontsTests
{
    [Theory]
    [InlineData("Inter", 500, "Inter", 500)]
    [InlineData("inter", 640, "Inter", 600)]
    [InlineData("Calistoga", 500, "Calistoga", 700)]
    [InlineData("No such family", 700, "Inter", 700)]
    public void AFamilyGivesItsNearestWeight(string wanted, int weight, string family, int nearest)
    {
        var face = Fonts.Face(wanted, weight);
        Assert.Equal((family, nearest), (face.FamilyName, face.FontWeight));
    }
}
