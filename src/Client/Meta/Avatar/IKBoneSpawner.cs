namespace Client;

/// <summary>Creates a child node that moves one bone of the figure on this node.</summary>
public sealed class IKBoneSpawner : Component
{
    [Field] string ikBoneName = "";

    /// <summary>The node that moves the bone. It is created in the first frame, if the figure has the bone.</summary>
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
