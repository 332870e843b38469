using System.Text.Json;
using System.Text.Json.Serialization;
using cardGames.models;

namespace LocalServer;

/// <summary>Stores a list of cards as one string of their codes.</summary>
internal sealed class CardsAsText : JsonConverter<CardsList>
{
    public override CardsList Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => new(reader.GetString());

    public override void Write(Utf8JsonWriter writer, CardsList value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
}
