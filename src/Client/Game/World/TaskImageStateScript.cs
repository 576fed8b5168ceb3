namespace Client;

/// <summary>Materials for an object that can be used: the normal one, one within reach, and one for a distance.</summary>
static class TaskImageStateScript
{
    public static readonly Material? spriteNormal;
    public static readonly Material spriteActive = OutlineMaterials.Create(9, "#FFD23F"), spriteOutline = OutlineMaterials.Create(6, "#FFF7E8");
}
