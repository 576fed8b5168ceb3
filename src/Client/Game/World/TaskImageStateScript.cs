namespace Client;

/// <summary>Materials for an object that can be used: without outline, with a thick one while it is within reach, and with a thin one farther away.</summary>
static class TaskImageStateScript
{
    public static readonly Material? spriteNormal;
    public static readonly Material spriteActive = OutlineMaterials.Create(9, "#FFD23F"), spriteOutline = OutlineMaterials.Create(6, "#FFF7E8");
}
