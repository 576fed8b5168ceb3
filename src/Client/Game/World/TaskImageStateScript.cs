namespace Client;

/// <summary>Materials for an object that can be used: without outline, with a thick one while it is within reach, and with a thin one farther away.</summary>
static class TaskImageStateScript
{
    /// <summary>Always null, which stands for no outline.</summary>
    public static readonly Material? spriteNormal;
    public static readonly Material spriteActive = OutlineMaterials.Create(width: 9, "#FFD23F");
    public static readonly Material spriteOutline = OutlineMaterials.Create(width: 6, "#FFF7E8");
}
