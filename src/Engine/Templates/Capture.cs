using System.Collections;
using System.Collections.Concurrent;

namespace Engine;

/// <summary>Creates a pattern from existing nodes as they are now, so that they can be copied from it at any time.</summary>
sealed class Capture
{
    /// <summary>Levels of nested records and lists that are copied, since records may contain each other.</summary>
    const int kMaxDepth = 8;

    /// <summary>Values of the settable members of new components, by type.</summary>
    static readonly ConcurrentDictionary<Type, object?[]> sDefaults = new();

    readonly Dictionary<Node, PatternNode> mNodes = [];
    readonly Dictionary<Component, PatternComponent> mComponents = [];

    readonly bool mOnlyLooks;

    Capture(bool onlyLooks) => mOnlyLooks = onlyLooks;

    /// <param name="onlyLooks">True to take only components that affect what the nodes look like.</param>
    internal static Pattern Of(Node root, bool onlyLooks = false)
    {
        var capture = new Capture(onlyLooks);
        var pattern = capture.Take(root, parent: null);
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
            Rect = node.Rect is { } rect ? CopyOf(rect) : null,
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

    /// <summary>
    /// Whether a component affects what the node looks like. Graphics of the game itself don't count, since they may need the rest of the game.
    /// </summary>
    static bool IsLook(Component component) => component is Mask or Shadow or GradientEffect or FadeGroup
        || (component is Graphic && component.GetType().Assembly == typeof(Graphic).Assembly);

    /// <summary>Copies a rectangle, since the node may change or be destroyed before the pattern is used.</summary>
    static Rect CopyOf(Rect rect)
    {
        var taken = new Rect();
        taken.CopyFrom(rect);
        return taken;
    }

    /// <summary>
    /// Takes the fields that differ from those of a new component. Setting the others could have an effect: a label that is given a text no longer follows its
    /// term.
    /// </summary>
    void TakeFields(Component component, PatternComponent pattern)
    {
        var members = SettableMembers.Of(component.GetType()).All;
        var defaults = sDefaults.GetOrAdd(component.GetType(), FindDefaults);
        for (var i = 0; i < members.Count; i++)
        {
            var value = members[i].Get(component);
            bool areBothEmpty = value is ICollection { Count: 0 } && defaults[i] is ICollection { Count: 0 };
            if (areBothEmpty || Equals(value, defaults[i])) continue;
            if (ValueOf(value, members[i].Type, depth: 0) is { } taken) pattern.Fields.Add((members[i], taken));
        }
    }

    static object?[] FindDefaults(Type type)
    {
        // While the node is held, no callback of the component runs.
        var node = new Node("", parent: null, isHeld: true);
        node.Rect = new Rect(node);
        var component = (Component)Activator.CreateInstance(type, nonPublic: true)!;
        node.Attach(component);
        var values = SettableMembers.Of(type).All.Select(member => member.Get(component)).ToArray();
        node.Destroy();
        return values;
    }

    /// <summary>The value that the pattern sets in a field; null if the field isn't copied.</summary>
    FieldValue? ValueOf(object? value, Type type, int depth)
    {
        switch (value)
        {
            case Node node when mNodes.TryGetValue(node, out var own): return new FieldValue.ToNode(own);
            case Component component when mComponents.TryGetValue(component, out var own): return new FieldValue.ToComponent(own);
            case Rect { Node: { } node } when mNodes.TryGetValue(node, out var own): return new FieldValue.ToRect(own);
            case null or string or Node or Component: return new FieldValue.Shared(value);
            case Delegate handlers: return mOnlyLooks ? null : HandlerOf(handlers, type);
            case IList list when ValueReader.ElementOf(type) is { } element && depth < kMaxDepth: return ListOf(list, type, element, depth + 1);
        }
        bool isCopied = IsRecord(value.GetType()) && depth < kMaxDepth;
        return isCopied ? RecordOf(value, depth + 1) : new FieldValue.Shared(value);
    }

    FieldValue.ToRecord RecordOf(object value, int depth)
    {
        var fields = new List<(SettableMember, FieldValue)>();
        foreach (var member in SettableMembers.Of(value.GetType()).All)
            if (ValueOf(member.Get(value), member.Type, depth) is { } part) fields.Add((member, part));
        return new FieldValue.ToRecord(value.GetType(), fields);
    }

    FieldValue.ToList ListOf(IList list, Type type, Type element, int depth)
    {
        var parts = new List<FieldValue>();
        foreach (object? part in list)
        {
            // A part that isn't copied becomes null, so that the others keep their index.
            parts.Add(ValueOf(part, element, depth) ?? new FieldValue.Shared(value: null));
        }
        return new FieldValue.ToList(type, element, [.. parts]);
    }

    /// <summary>Takes the handlers that a template has bound within the copied nodes, but not those that were added by code; null if there are none.</summary>
    FieldValue.ToHandler? HandlerOf(Delegate handlers, Type type)
    {
        var calls = new List<PatternCall>();
        foreach (var handler in handlers.GetInvocationList())
            if (handler.Target is BoundCall bound && CallOf(bound) is { } call) calls.Add(call);
        return calls.Count == 0 ? null : new FieldValue.ToHandler(type, calls);
    }

    /// <summary>The same call within the pattern; null if its target isn't copied.</summary>
    PatternCall? CallOf(BoundCall bound) => bound.Target switch
    {
        Node node when mNodes.TryGetValue(node, out var own) => new PatternCall(own, Component: null, bound.Operation),
        Component component when mComponents.TryGetValue(component, out var own) => new PatternCall(own.Node, own, bound.Operation),
        _ => null,
    };

    /// <summary>True for data records of the game, of which each copy gets its own. Objects of the engine's types, such as images, are shared.</summary>
    static bool IsRecord(Type type) =>
        !type.IsValueType && !SettableMembers.IsEngine(type) && !typeof(IEnumerable).IsAssignableFrom(type) && type.GetConstructor(Type.EmptyTypes) is not null;
}
