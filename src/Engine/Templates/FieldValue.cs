using System.Collections;

namespace Engine;

/// <summary>Base class for the values that a pattern sets in the fields of each copy.</summary>
abstract class FieldValue
{
    /// <summary>True if the value refers to something that is created with the copy. It is then set last.</summary>
    internal virtual bool IsLate => false;

    internal abstract object? Make(CopyInProgress making);

    /// <summary>A value that all copies share.</summary>
    internal sealed class Shared(object? value) : FieldValue
    {
        internal object? Value => value;

        internal override object? Make(CopyInProgress making) => value;
    }

    /// <summary>A reference to a node of the copy.</summary>
    internal sealed class ToNode(PatternNode node) : FieldValue
    {
        internal override bool IsLate => true;
        internal override object? Make(CopyInProgress making) => making.NodeOf(node);
    }

    /// <summary>A reference to the rectangle of a node of the copy.</summary>
    internal sealed class ToRect(PatternNode node) : FieldValue
    {
        internal override bool IsLate => true;
        internal override object? Make(CopyInProgress making) => making.NodeOf(node)?.Rect;
    }

    /// <summary>A reference to a component of the copy.</summary>
    internal sealed class ToComponent(PatternComponent component) : FieldValue
    {
        internal override bool IsLate => true;
        internal override object? Make(CopyInProgress making) => making.ComponentOf(component);
    }

    /// <summary>A reference to a node that isn't in the pattern, but is created by a component of the copy, such as a spawn point of a map.</summary>
    internal sealed class ToMade(PatternNode node, string path, Type wanted, string place) : FieldValue
    {
        internal override bool IsLate => true;

        internal override object? Make(CopyInProgress making)
        {
            var found = making.NodeOf(node)?.Find(path);
            var value = found is null ? null : References.Take(found, wanted);
            if (value is null) TemplateProblems.Add($"{place}: there is no {wanted.Name} at {node.Name}/{path}");
            return value;
        }
    }

    /// <summary>A list. Each copy gets its own.</summary>
    internal sealed class ToList(Type type, Type element, FieldValue[] parts) : FieldValue
    {
        internal override bool IsLate => parts.Any(part => part.IsLate);

        internal override object Make(CopyInProgress making)
        {
            if (type.IsArray)
            {
                var array = Array.CreateInstance(element, parts.Length);
                for (var i = 0; i < parts.Length; i++) array.SetValue(parts[i].Make(making), i);
                return array;
            }
            var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
            foreach (var part in parts) list.Add(part.Make(making));
            return list;
        }
    }

    /// <summary>A data record. Each copy of the pattern gets a record of its own.</summary>
    internal sealed class ToRecord(Type type, List<(SettableMember Member, FieldValue Value)> fields) : FieldValue
    {
        internal override bool IsLate => fields.Any(part => part.Value.IsLate);

        internal override object Make(CopyInProgress making)
        {
            var record = Activator.CreateInstance(type, nonPublic: true)!;
            foreach (var (member, value) in fields) member.Set(record, value.Make(making));
            return record;
        }
    }

    /// <summary>Methods of the copy that an event calls.</summary>
    internal sealed class ToHandler(Type type, List<PatternCall> calls) : FieldValue
    {
        internal override bool IsLate => true;

        internal override object? Make(CopyInProgress making)
        {
            Delegate? all = null;
            foreach (var call in calls)
                if (call.Make(making) is { } bound) all = Delegate.Combine(all, bound.ToDelegate(type));
            return all;
        }
    }
}
