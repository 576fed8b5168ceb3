namespace Client;

/// <summary>Moves a bone of a figure to the position of this node.</summary>
public sealed class BoneHandle : Component
{
    [Field] IKBoneSpawner mBone = null!;

    protected override void OnFrame()
    {
        if (mBone.IkTransform is { } bone) bone.WorldPosition = Node.WorldPosition;
    }
}
