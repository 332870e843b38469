using System.Diagnostics.CodeAnalysis;
using common.mes;

namespace common.ims.model;

/// <summary>Shows a marketing material wherever a zone is expected. It has no action of its own, and no message names it.</summary>
public sealed class IMSInteractionZoneMESWrapper : IMSInteractionZone
{
    [SetsRequiredMembers]
    public IMSInteractionZoneMESWrapper(MESMaterial material, string imsLocation)
    {
        Material = material;
        Id = $"{material.Id}";
        Location = imsLocation;
        Source = material.Source;
        TemplateId = material.TemplateId;
        CloseBtnType = material.CloseButtonMode;
        PopupIndex = int.MaxValue;
        OptionalParams = null;
    }

    public MESMaterial Material { get; }
}
