namespace Client;

/// <summary>Takes a bone of a figure along, wherever this node is moved.</summary>
public sealed class BoneHandle : Component
{
    [Field] IKBoneSpawner mBone = null!;

    protected override void OnFrame()
    {
        if (mBone.IkTransform is { } bone) bone.WorldPosition = Node.WorldPosition;
    }
}
