namespace JB_MiniTasks.BlindTheCamera;

/// <summary>A picture for a wall, and the can that paints it.</summary>
public sealed class SprayWallStructure
{
    public Sprite WallImage = null!;
    public Sprite SprayParticle = null!;
}
