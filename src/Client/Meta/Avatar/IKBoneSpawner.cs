namespace Client;

/// <summary>Gives one bone of the figure on its node a handle by which it can be moved.</summary>
public sealed class IKBoneSpawner : Component
{
    [Field] string ikBoneName = "";

    /// <summary>Null for a figure without that bone.</summary>
    public Node? IkTransform { get; private set; }

    protected override void OnFirstFrame()
    {
        if (Node.Get<Skeleton>() is not { } figure || figure.Bone(ikBoneName) == null) return;
        IkTransform = new Node(ikBoneName, Node) { WorldPosition = figure.PointOf(ikBoneName) };
        var handle = IkTransform.Add<Follow>();
        handle.Of = figure;
        handle.Point = ikBoneName;
        handle.Drives = true;
    }
}
