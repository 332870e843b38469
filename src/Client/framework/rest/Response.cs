using System.Text.Json.Nodes;

namespace Velmora.Bits.SharedAssets;

/// <param name="responseData">The member of the answer that is named after the command.</param>
public delegate void ResponseDelegate(bool success, JsonNode? responseData);

/// <summary>How a request or a load of the framework ended.</summary>
/// <param name="success">Null for an error that was ignored, because a later command had been sent.</param>
public sealed record Response(bool? success, JsonNode? JsonNode)
{
    public bool Success => success == true;
}
