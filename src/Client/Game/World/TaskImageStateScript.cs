namespace Client;

/// <summary>How a thing that can be used looks: as always, at hand, and seen from afar.</summary>
static class TaskImageStateScript
{
    public static readonly Material? spriteNormal;
    public static readonly Material spriteActive = Rims.Of(9, "#FFD23F"), spriteOutline = Rims.Of(6, "#FFF7E8");
}
