using System.Collections;
using System.Collections.Concurrent;

namespace Engine;

/// <summary>Turns living nodes into a pattern, as they are now.</summary>
sealed class Capture
{
    // records that hold each other would never end
    const int kDeepest = 8;

    static readonly ConcurrentDictionary<Type, object?[]> sFresh = new();

    readonly Dictionary<Node, PatternNode> mNodes = [];
    readonly Dictionary<Component, PatternComponent> mComponents = [];

    readonly bool mOnlyLooks;

    Capture(bool onlyLooks) => mOnlyLooks = onlyLooks;

    /// <param name="onlyLooks">Without all that acts, listens or arranges.</param>
    internal static Pattern Of(Node root, bool onlyLooks = false)
    {
        var capture = new Capture(onlyLooks);
        var pattern = capture.Take(root, null);
        foreach (var (component, target) in capture.mComponents) capture.TakeFields(component, target);
        return new Pattern(pattern);
    }

    PatternNode Take(Node node, PatternNode? parent)
    {
        var pattern = new PatternNode(node.Name, parent)
        {
            Tag = node.Tag,
            Layer = node.Layer,
            Active = node.Active,
            Lasts = node.Lasts,
            Scale = node.Scale,
            Z = node.Z,
            Angle = node.Angle,
            Rect = node.Rect is { } rect ? Now(rect) : null,
            At = node.Rect is null ? node.Position : null,
        };
        mNodes.Add(node, pattern);
        parent?.Children.Add(pattern);
        foreach (var component in node.ComponentList)
        {
            if (mOnlyLooks && !IsLook(component)) continue;
            var taken = new PatternComponent(component.GetType(), pattern) { Enabled = component.Enabled };
            pattern.Components.Add(taken);
            mComponents.Add(component, taken);
        }
        foreach (var child in node.ChildList) Take(child, pattern);
        return pattern;
    }

    /// <summary>What a game class draws may need the rest of its game.</summary>
    static bool IsLook(Component component) => component is Mask or Shadow or GradientEffect or FadeGroup
        || (component is Graphic && component.GetType().Assembly == typeof(Graphic).Assembly);

    /// <summary>Its numbers as they are: the node may change or end before a copy is made.</summary>
    static Rect Now(Rect rect)
    {
        var taken = new Rect();
        taken.CopyFrom(rect);
        return taken;
    }

    /// <summary>Only what differs from a new component: setting the rest could mean something, such as a text that no longer follows its term.</summary>
    void TakeFields(Component component, PatternComponent pattern)
    {
        var members = SettableMembers.Of(component.GetType()).All;
        var fresh = sFresh.GetOrAdd(component.GetType(), ValuesOfNew);
        for (var i = 0; i < members.Count; i++)
        {
            var value = members[i].Get(component);
            if (Equals(value, fresh[i]) || (value is ICollection { Count: 0 } && fresh[i] is ICollection { Count: 0 })) continue;
            if (ValueOf(value, members[i].Type, 0) is { } taken) pattern.Fields.Add((members[i], taken));
        }
    }

    static object?[] ValuesOfNew(Type type)
    {
        var node = new Node("", null, isHeld: true);
        node.Rect = new Rect(node);
        var component = (Component)Activator.CreateInstance(type, nonPublic: true)!;
        node.Attach(component);
        var values = SettableMembers.Of(type).All.Select(member => member.Get(component)).ToArray();
        node.Destroy();
        return values;
    }

    FieldValue? ValueOf(object? value, Type type, int depth)
    {
        switch (value)
        {
            case Node node when mNodes.TryGetValue(node, out var own): return new FieldValue.ToNode(own);
            case Component component when mComponents.TryGetValue(component, out var own): return new FieldValue.ToComponent(own);
            case Rect { Node: { } node } when mNodes.TryGetValue(node, out var own): return new FieldValue.ToRect(own);
            case null or string or Node or Component: return new FieldValue.Shared(value);
            case Delegate handlers: return mOnlyLooks ? null : HandlerOf(handlers, type);
            case IList list when FieldForms.ElementOf(type) is { } element && depth < kDeepest:
                return new FieldValue.ToList(type, element,
                    [.. list.Cast<object?>().Select(part => ValueOf(part, element, depth + 1) ?? new FieldValue.Shared(null))]);
        }
        if (!IsRecord(value.GetType()) || depth >= kDeepest) return new FieldValue.Shared(value);
        var fields = new List<(SettableMember, FieldValue)>();
        foreach (var member in SettableMembers.Of(value.GetType()).All)
            if (ValueOf(member.Get(value), member.Type, depth + 1) is { } part) fields.Add((member, part));
        return new FieldValue.ToRecord(value.GetType(), fields);
    }

    /// <summary>Handlers that code added stay behind.</summary>
    FieldValue.ToHandler? HandlerOf(Delegate handlers, Type type)
    {
        var calls = new List<PatternCall>();
        foreach (var handler in handlers.GetInvocationList())
        {
            if (handler.Target is not BoundCall call) continue;
            if (call.Target is Node node && mNodes.TryGetValue(node, out var own)) calls.Add(new PatternCall(own, null, call.Operation));
            else if (call.Target is Component component && mComponents.TryGetValue(component, out var taken))
                calls.Add(new PatternCall(taken.Node, taken, call.Operation));
        }
        return calls.Count == 0 ? null : new FieldValue.ToHandler(type, calls);
    }

    /// <summary>Plain data of the game, which every copy gets anew; content and the engine's own values are shared.</summary>
    static bool IsRecord(Type type) =>
        !type.IsValueType && !SettableMembers.IsEngine(type) && !typeof(IEnumerable).IsAssignableFrom(type) && type.GetConstructor(Type.EmptyTypes) is not null;
}
