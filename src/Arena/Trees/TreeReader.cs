using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Engine;

namespace Arena;

/// <summary>Creates the tasks of a behaviour tree from its XML.</summary>
static class TreeReader
{
    const BindingFlags kMembers = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static TreeTask Read(string text, string name, BehaviorTree tree) =>
        Read(XDocument.Parse(text, LoadOptions.SetLineInfo).Root!, name, tree);

    static TreeTask Read(XElement element, string file, BehaviorTree tree)
    {
        if (element.Name == "Use")
        {
            var other = element.Attribute("of")?.Value ?? "";
            var path = ContentFiles.Find(other, "trees") ?? throw Fault(element, file, $"there is no tree {other}");
            return Read(File.ReadAllText(path), other, tree);
        }
        var type = TaskOf(element.Name.LocalName) ?? throw Fault(element, file, $"there is no task {element.Name.LocalName}");
        var task = (TreeTask)Activator.CreateInstance(type, nonPublic: true)!;
        task.Tree = tree;
        foreach (var attribute in element.Attributes())
        {
            try { Set(task, attribute.Name.LocalName, attribute.Value, tree); }
            catch (Exception fault) when (fault is not OutOfMemoryException) { throw Fault(element, file, $"{attribute.Name}: {fault.Message}"); }
        }
        foreach (var part in element.Elements())
        {
            if (task is not TreeGroup group) throw Fault(element, file, $"{element.Name} takes no parts");
            group.Children.Add(Read(part, file, tree));
        }
        task.OnAwake();
        return task;
    }

    static InvalidDataException Fault(XElement element, string file, string what) =>
        new($"trees/{file}.xml({((IXmlLineInfo)element).LineNumber}): {what}");

    /// <summary>
    /// Sets a field or property of a task. The text is a value or, after a "$", the name of a shared variable. If the member is itself a shared variable, the
    /// text can also be "#" for the bot's component of the right type.
    /// </summary>
    static void Set(TreeTask task, string name, string text, BehaviorTree tree)
    {
        var (member, type) = MemberOf(task.GetType(), name);
        var sharedName = text.StartsWith('$') ? text[1..] : null;
        bool isVariable = typeof(SharedVariable).IsAssignableFrom(type);
        if (isVariable)
        {
            var variable = sharedName is not null ? tree.VariableFor(sharedName, type) : MakeUnshared(type, text, tree);
            SetValue(member, task, variable);
        }
        else if (sharedName is not null)
        {
            // The member is set to the variable's value before each update of the task.
            var variable = tree.VariableFor(sharedName, typeof(SharedVariable<>).MakeGenericType(type));
            task.Bindings = [.. task.Bindings, TreeBinding.Make(member, type, variable)];
        }
        else
        {
            SetValue(member, task, Value(text, type));
        }
    }

    /// <summary>Creates a variable without a name, which only one task uses.</summary>
    static SharedVariable MakeUnshared(Type type, string text, BehaviorTree tree)
    {
        var variable = (SharedVariable)Activator.CreateInstance(type)!;
        variable.Boxed = text == "#" ? PartOf(tree.Node, variable.ValueType) : Value(text, variable.ValueType);
        return variable;
    }

    static Component? PartOf(Node node, Type type) =>
        typeof(Component).IsAssignableFrom(type)
            ? node.GetAllBelow<Component>(includeInactive: true).FirstOrDefault(type.IsInstanceOfType)
            : throw new FormatException($"{type.Name} is no component");

    static (MemberInfo, Type) MemberOf(Type task, string name)
    {
        for (var type = task; type is not null && type != typeof(TreeTask); type = type.BaseType)
            foreach (var member in type.GetMembers(kMembers))
            {
                if (!IsSameName(member.Name, name)) continue;
                if (member is FieldInfo field) return (field, field.FieldType);
                if (member is PropertyInfo { CanWrite: true } property) return (property, property.PropertyType);
            }
        throw new InvalidDataException($"{task.Name} has no such field");
    }

    /// <summary>Whether two names are the same, except that one may begin with a capital letter and the other with a small one.</summary>
    static bool IsSameName(string a, string b) => char.ToLowerInvariant(a[0]) == char.ToLowerInvariant(b[0]) && a[1..] == b[1..];

    static void SetValue(MemberInfo member, TreeTask task, object? value)
    {
        if (member is FieldInfo field) field.SetValue(task, value);
        else ((PropertyInfo)member).SetValue(task, value);
    }

    static object? Value(string text, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return text;
        if (type == typeof(bool))
        {
            return text switch
            {
                "yes" => true,
                "no" => false,
                _ => throw new FormatException($"'{text}' is neither yes nor no"),
            };
        }
        if (type.IsEnum) return Enum.Parse(type, text, ignoreCase: true);
        if (type == typeof(Vector2))
        {
            var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            return new Vector2(float.Parse(parts[0], CultureInfo.InvariantCulture), float.Parse(parts[1], CultureInfo.InvariantCulture));
        }
        // Numbers have such a method too, but it would read them by the rules of the system's language.
        if (type.GetMethod("Parse", BindingFlags.Static | BindingFlags.Public, [typeof(string)]) is { } parse && !type.IsPrimitive)
            return parse.Invoke(null, [text]) ?? throw new FormatException($"'{text}' is no {type.Name}");
        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }

    // The file may leave out the suffix "Task" that some classes have.
    static Type? TaskOf(string name) => ComponentClasses.Find(name, typeof(TreeTask)) ?? ComponentClasses.Find(name + "Task", typeof(TreeTask));
}
