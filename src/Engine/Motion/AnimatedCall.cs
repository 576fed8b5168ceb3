namespace Engine;

/// <summary>Runs the calls in animation clips. A call runs a method or sets a property, as in <c>Error.Active(no)</c>.</summary>
static class AnimatedCall
{
    internal static void Run(Node node, AnimatorData data, AnimatorData.Mark mark)
    {
        // Without the name of a node, the call is meant for the animator's own node.
        var text = mark.Call.Contains('.') ? mark.Call : "#." + mark.Call;
        bool isDone = BoundName.Read(text) is { } call && TryRun(node, call);
        if (!isDone) Log.Once($"{data.Name}, line {mark.Line}: {node.Name} has no {mark.Call}");
    }

    /// <summary>Calls the method or sets the property on the node or one of its components. Returns false if none of them has it.</summary>
    static bool TryRun(Node node, BoundName call)
    {
        var target = call.Node == "" ? node : node.Find(call.Node);
        if (target == null) return false;
        object[] owners = [target, .. target.ComponentList];
        foreach (var owner in owners)
        {
            if (BoundOperation.Find(owner.GetType(), call.Operation, call.Values, given: []) is not { } operation) continue;
            operation.Run(owner, given: []);
            return true;
        }
        return false;
    }
}
