using System.Text.Json.Nodes;
using cardGames;
using common.models;

namespace Gallery;

/// <summary>Avatars for scenes and tests. Only the default items can be drawn until <see cref="LoadWardrobe"/> has run.</summary>
public static class SampleAvatars
{
    public static MAvatarModel Anouk => Read("Anouk", "1|1|3||1_hf04|1_ff01|1_of01|||");

    public static MAvatarModel Tobias => Read("Tobias", "0|1|0||1_hm01|1_fm02|1_om06|||");

    public static MAvatarModel Mirela => Read("Mirela", "1|1|0||1_hf18|1_ff02|2_of09|1_au01||");

    public static MAvatarModel Deniz => Read("Deniz", "0|1|2||1_hm44|1_fm01|1_om03|||");

    public static MAvatarModel Fox => Read("Reynard", "0|1|0|||||||3_cu02");

    /// <summary>Does what the login does for avatars, and steps until all catalogues have arrived.</summary>
    public static void LoadWardrobe(this TestGame game)
    {
        if (!game.Ask<bool>(MAvatarController.Instance.Init))
            throw new InvalidOperationException("The built-in avatar bundle can't be loaded. Run content/art/make/avatar_bundles.py and build again.");
        game.World.RunUntil(() => game.Do(() => !MAvatarController.Instance.IsAwaitingCatalogues));
    }

    /// <param name="fields">Gender, head shape, skin colour, body, hair, face, outfit, accessory, trophy and costume, with bars between them.</param>
    public static MAvatarModel Read(string name, string fields) => Read(new JsonObject { ["n"] = name, ["me"] = 1, ["d"] = fields }.ToJsonString());

    public static MAvatarModel Read(string json) => MAvatarController.Instance.DeserializeAvatarData(JsonNode.Parse(json), isBot: false, level: 1);
}
