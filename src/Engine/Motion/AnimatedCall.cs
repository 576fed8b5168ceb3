namespace Engine;

/// <summary>Runs the call of a mark in a clip: a method or a property with its values, as in "Error.Active(no)".</summary>
static class AnimatedCall
{
    internal static void Run(Node node, AnimatorData data, AnimatorData.Mark mark)
    {
        // Without the name of a node, the call is meant for the animator's own node.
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
