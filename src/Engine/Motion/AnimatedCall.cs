namespace Engine;

/// <summary>What a mark of a clip calls: an operation or a property with its values, as in "Error.Active(no)".</summary>
static class AnimatedCall
{
    internal static void Run(Node node, AnimatorData data, AnimatorData.Mark mark)
    {
        // without a node's name it is one of the animator's own
        if (BoundName.Read(mark.Call.Contains('.') ? mark.Call : "#." + mark.Call) is { } call)
        {
            var target = call.Node == "" ? node : node.Find(call.Node);
            foreach (var owner in target == null ? [] : new object[] { target }.Concat(target.ComponentList).ToArray())
            {
                if (BoundOperation.Find(owner.GetType(), call.Operation, call.Values, []) is not { } operation) continue;
                operation.Run(owner, []);
                return;
            }
        }
        Log.Once($"{data.Name}, line {mark.Line}: {node.Name} has no {mark.Call}");
    }
}
