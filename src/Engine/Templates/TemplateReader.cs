using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>Reads the file of a template or scene into a pattern. Errors are reported, and the rest is still read.</summary>
sealed class TemplateReader
{
    static readonly HashSet<string> sNodeAttributes = ["name", "tag", "layer", "active", "lasts", "at", "z", "angle", "scale", "rect"];

    /// <summary>Template files that this thread is reading, to detect templates that contain themselves.</summary>
    [ThreadStatic] static List<string>? sReading;

    readonly string mFile;
    readonly List<Action> mFieldSteps = [];
    readonly List<Action> mChecks = [];

    TemplateReader(string file) => mFile = file;

    /// <summary>Reads a template or scene; null if that isn't possible.</summary>
    internal static Pattern? Read(string file)
    {
        if (Load(file) is not { } root) return null;
        var reader = new TemplateReader(file);
        if (root.Name.LocalName != "Scene") return reader.ReadRoot(root) is { } node ? new Pattern(node) : null;
        // While they are read, the root nodes of a scene have a common parent, so that they can refer to each other.
        var scene = new PatternNode("", parent: null);
        foreach (var element in root.Elements()) reader.ReadChild(element, scene, graphic: null);
        reader.Finish();
        foreach (var node in scene.Children) node.Parent = null;
        return new Pattern([.. scene.Children]);
    }

    static XElement? Load(string file)
    {
        try
        {
            return XDocument.Load(file, LoadOptions.SetLineInfo).Root;
        }
        catch (Exception error) when (error is XmlException or IOException or UnauthorizedAccessException)
        {
            TemplateProblems.Add($"{ShortPath(file)}: {error.Message}");
            return null;
        }
    }

    PatternNode? ReadRoot(XElement element)
    {
        var reading = sReading ??= [];
        if (reading.Contains(mFile))
        {
            Problem(element, "this template contains itself");
            return null;
        }
        reading.Add(mFile);
        try
        {
            var node = ReadNode(element, parent: null);
            Finish();
            return node;
        }
        finally
        {
            reading.Remove(mFile);
        }
    }

    /// <summary>Reads the fields and checks them. This happens when all nodes are known, since fields may refer to any of them.</summary>
    void Finish()
    {
        foreach (var step in mFieldSteps) step();
        foreach (var check in mChecks) check();
        mFieldSteps.Clear();
        mChecks.Clear();
    }

    /// <summary>
    /// Reads an element inside a node: another node or a component. Elements that begin with a lower-case letter belong to the node's graphic, if it has one:
    /// <see cref="ReadRecords"/> reads them.
    /// </summary>
    void ReadChild(XElement element, PatternNode parent, PatternComponent? graphic)
    {
        var name = element.Name.LocalName;
        if (!char.IsUpper(name[0]))
        {
            if (graphic is null) Problem(element, $"<{name}> fills no field here");
            return;
        }
        if (name is "Node" or "Use")
        {
            ReadNode(element, parent);
            return;
        }
        var type = ComponentClasses.Find(name);
        if (type is null) Problem(element, $"there is no component {name}");
        // A graphic such as <Image> stands for a node that has this component.
        else if (typeof(Graphic).IsAssignableFrom(type)) ReadNode(element, parent);
        else ReadComponent(element, type, parent);
    }

    PatternNode? ReadNode(XElement element, PatternNode? parent) => element.Name.LocalName switch
    {
        "Use" => ReadUse(element, parent),
        "Node" => ReadPlainNode(element, parent),
        _ => ReadGraphic(element, parent),
    };

    PatternNode ReadPlainNode(XElement element, PatternNode? parent)
    {
        var node = AddNode(element, parent);
        foreach (var attribute in OtherAttributes(element)) Problem(element, $"a node has no {attribute.Name.LocalName}");
        foreach (var child in element.Elements()) ReadChild(child, node, graphic: null);
        return node;
    }

    /// <summary>
    /// Reads an element such as <c>Image</c>, which stands for a node with that component. Attributes that don't belong to the node set fields of the
    /// component.
    /// </summary>
    PatternNode? ReadGraphic(XElement element, PatternNode? parent)
    {
        var name = element.Name.LocalName;
        var type = ComponentClasses.Find(name);
        // Only the root of a template can fail this check, since ReadChild has already checked all other elements.
        if (!typeof(Graphic).IsAssignableFrom(type))
        {
            Problem(element, type is null ? $"there is no component {name}" : $"{name} must stand in a node");
            return null;
        }
        var node = AddNode(element, parent);
        var graphic = new PatternComponent(type, node);
        node.Components.Add(graphic);
        if (type == typeof(Particles) && element.Attribute("angle") is not null) Problem(element, "particles fly in a direction; angle would turn their node");
        foreach (var attribute in OtherAttributes(element)) ReadField(attribute, graphic);
        ReadRecords(element, graphic);
        foreach (var child in element.Elements()) ReadChild(child, node, graphic);
        CheckComplete(element, graphic);
        return node;
    }

    PatternNode AddNode(XElement element, PatternNode? parent)
    {
        var node = new PatternNode(element.Name.LocalName, parent);
        parent?.Children.Add(node);
        ReadNodeAttributes(element, node);
        return node;
    }

    /// <summary>The attributes that <see cref="ReadNodeAttributes"/> doesn't read.</summary>
    static IEnumerable<XAttribute> OtherAttributes(XElement element) =>
        element.Attributes().Where(attribute => !sNodeAttributes.Contains(attribute.Name.LocalName));

    PatternNode? ReadUse(XElement element, PatternNode? parent)
    {
        var of = element.Attribute("of")?.Value ?? "";
        if (ContentFiles.Find(of, ContentFiles.Templates) is not { } file || Load(file) is not { } used)
        {
            Problem(element, $"there is no template {of}");
            return null;
        }
        if (new TemplateReader(file).ReadRoot(used) is not { } node) return null;
        node.Parent = parent;
        parent?.Children.Add(node);
        ReadNodeAttributes(element, node);
        foreach (var attribute in OtherAttributes(element))
            if (attribute.Name.LocalName != "of") Problem(element, $"a node has no {attribute.Name.LocalName}: set it on the component inside");
        foreach (var child in element.Elements())
        {
            var type = ComponentClasses.Find(child.Name.LocalName);
            var known = node.Components.Find(component => component.Type == type);
            // An element sets fields of a component that the root already has, unless it has a name, position or other attribute of a node.
            bool isOwnNode = child.Attributes().Any(attribute => sNodeAttributes.Contains(attribute.Name.LocalName));
            if (known is not null && !isOwnNode) ReadFields(child, known);
            else ReadChild(child, node, graphic: null);
        }
        return node;
    }

    void ReadNodeAttributes(XElement element, PatternNode node)
    {
        foreach (var attribute in element.Attributes())
        {
            var text = attribute.Value;
            var isRead = attribute.Name.LocalName switch
            {
                "name" => TrySet<string>(text, value => node.Name = value),
                "tag" => TrySet<string>(text, value => node.Tag = value),
                "layer" => Layers.Parse(text) is not null && TrySet<string>(text, value => node.Layer = value),
                "active" => TrySet<bool>(text, value => node.Active = value),
                "lasts" => TrySet<bool>(text, value => node.Lasts = value),
                "at" => TrySet<System.Numerics.Vector2>(text, value => node.At = value),
                "z" => TrySet<float>(text, value => node.Z = value),
                "angle" => TrySet<float>(text, value => node.Angle = value),
                "scale" => TrySet<System.Numerics.Vector2>(text, value => node.Scale = value),
                "rect" => TrySet<Rect>(text, value => node.Rect = value),
                // Other attributes are read or reported by the caller.
                _ => true,
            };
            if (!isRead) Problem(attribute, $"\"{text}\" is no {attribute.Name.LocalName}");
        }
    }

    static bool TrySet<T>(string text, Action<T> set)
    {
        if (!ValueReader.TryRead(typeof(T), text, out var value)) return false;
        set((T)value!);
        return true;
    }

    void ReadComponent(XElement element, Type type, PatternNode node)
    {
        var component = new PatternComponent(type, node);
        node.Components.Add(component);
        ReadFields(element, component);
        CheckComplete(element, component);
    }

    void ReadFields(XElement element, PatternComponent component)
    {
        foreach (var attribute in element.Attributes()) ReadField(attribute, component);
        ReadRecords(element, component);
        foreach (var child in element.Elements())
            if (char.IsUpper(child.Name.LocalName[0])) Problem(child, $"{child.Name.LocalName} can't stand in a component");
    }

    void ReadField(XAttribute attribute, PatternComponent component)
    {
        var name = attribute.Name.LocalName;
        if (name is "enabled")
        {
            if (!TrySet<bool>(attribute.Value, value => component.Enabled = value)) Problem(attribute, $"\"{attribute.Value}\" is neither yes nor no");
            return;
        }
        if (SettableMembers.Of(component.Type).Find(name) is not { } member)
        {
            Problem(attribute, $"{component.Type.Name} has no field {name}");
            return;
        }
        component.Written.Add(member.Name);
        mFieldSteps.Add(() =>
        {
            if (ReadValue(attribute, member, member.Type, attribute.Value, component.Node) is { } value) component.Set(member, value);
        });
    }

    /// <summary>Reads elements that begin with a lower-case letter. Each is a record for a field, and repeated ones are a list.</summary>
    void ReadRecords(XElement element, PatternComponent component) => mFieldSteps.Add(() =>
    {
        foreach (var (member, value) in RecordsIn(element, component.Type, component.Node))
        {
            component.Written.Add(member.Name);
            component.Set(member, value);
        }
    });

    List<(SettableMember, FieldValue)> RecordsIn(XElement element, Type type, PatternNode node)
    {
        var found = new List<(SettableMember, FieldValue)>();
        foreach (var group in element.Elements().Where(child => !char.IsUpper(child.Name.LocalName[0])).GroupBy(child => child.Name.LocalName))
        {
            if (SettableMembers.Of(type).Find(group.Key) is not { } member)
            {
                Problem(group.First(), $"{type.Name} has no field {group.Key}");
                continue;
            }
            if (ValueReader.ElementOf(member.Type) is { } part)
            {
                found.Add((member, new FieldValue.ToList(member.Type, part, [.. group.Select(child => ReadRecord(child, part, node))])));
                continue;
            }
            if (group.Count() > 1) Problem(group.Last(), $"{group.Key} is no list");
            found.Add((member, ReadRecord(group.First(), member.Type, node)));
        }
        return found;
    }

    FieldValue ReadRecord(XElement element, Type type, PatternNode node)
    {
        var fields = RecordsIn(element, type, node);
        foreach (var attribute in element.Attributes())
        {
            if (SettableMembers.Of(type).Find(attribute.Name.LocalName) is not { } member)
                Problem(attribute, $"{type.Name} has no field {attribute.Name.LocalName}");
            else if (ReadValue(attribute, member, member.Type, attribute.Value, node) is { } value) fields.Add((member, value));
        }
        return new FieldValue.ToRecord(type, fields);
    }

    FieldValue? ReadValue(XObject where, SettableMember member, Type type, string text, PatternNode node)
    {
        if (typeof(Delegate).IsAssignableFrom(type)) return ReadHandler(where, type, text, node);
        if (References.CanPointTo(type)) return ReadReference(where, type, text, node);
        if (type == typeof(Template) && text.StartsWith('#')) return MakeInnerTemplate(where, text, node);
        if (ValueReader.ElementOf(type) is { } part)
        {
            var values = new List<FieldValue>();
            foreach (var written in ValueReader.SplitList(text))
                if (ReadValue(where, member, part, written, node) is { } value) values.Add(value);
            return new FieldValue.ToList(type, part, [.. values]);
        }
        if (ContentCheck.FaultOf(member, text) is { } fault) Problem(where, fault);
        if (ValueReader.TryRead(type, text, out var plain)) return new FieldValue.Shared(plain);
        Problem(where, $"{member.Name}: \"{text}\" is no {type.Name}");
        return null;
    }

    FieldValue? ReadReference(XObject where, Type type, string text, PatternNode node)
    {
        if (!text.StartsWith('#'))
        {
            Problem(where, $"\"{text}\" must be a #Name");
            return null;
        }
        var path = text[1..];
        if (References.Find(node, path) is { } found)
        {
            if (References.Take(found, type) is { } value) return value;
            Problem(where, $"{text} has no {type.Name}");
            return null;
        }
        // The node may be missing because a component creates it in each copy: in "#Map/SpawnPos", the map creates the spawn point. So the path is shortened
        // step by step, until it leads to a node with such a component.
        for (var slash = path.LastIndexOf('/'); slash > 0; slash = path.LastIndexOf('/', slash - 1))
            if (References.Find(node, path[..slash]) is { } maker && MakesNodes(maker))
                return new FieldValue.ToMade(maker, path[(slash + 1)..], type, Place(where));
        Problem(where, $"there is no {text} in this template");
        return null;
    }

    static bool MakesNodes(PatternNode node) => node.Components.Exists(component => typeof(IMakesNodes).IsAssignableFrom(component.Type));

    /// <summary>
    /// Makes a template of a node that stands inside the template that is being read. The node itself is removed there, so that copies don't contain it.
    /// </summary>
    FieldValue? MakeInnerTemplate(XObject where, string text, PatternNode node)
    {
        if (References.Find(node, text[1..]) is not { } found)
        {
            Problem(where, $"there is no {text} in this template");
            return null;
        }
        var template = new Template(found.Name, () =>
        {
            // The node keeps its parent until now, since fields inside it may refer to nodes above it while they are read.
            found.Parent = null;
            return new Pattern(found);
        });
        found.Parent?.Children.Remove(found);
        return new FieldValue.Shared(template);
    }

    FieldValue? ReadHandler(XObject where, Type type, string text, PatternNode node)
    {
        if (!BoundCall.CanBe(type))
        {
            Problem(where, $"a template can't bind a {type.Name}");
            return null;
        }
        var argumentTypes = type.GetMethod("Invoke")!.GetParameters().Select(parameter => parameter.ParameterType).ToArray();
        var calls = new List<PatternCall>();
        foreach (var written in ValueReader.SplitList(text))
        {
            if (ReadCall(written, argumentTypes, node) is { } call) calls.Add(call);
            else Problem(where, $"there is no operation {written} that fits");
        }
        return new FieldValue.ToHandler(type, calls);
    }

    static PatternCall? ReadCall(string text, Type[] argumentTypes, PatternNode node)
    {
        if (BoundName.Read(text) is not { } name || References.Find(node, name.Node) is not { } found) return null;
        if (BoundOperation.Find(typeof(Node), name.Operation, name.Values, argumentTypes) is { } own) return new PatternCall(found, Component: null, own);
        foreach (var component in found.Components)
        {
            if (BoundOperation.Find(component.Type, name.Operation, name.Values, argumentTypes) is { } operation)
                return new PatternCall(found, component, operation);
        }
        return null;
    }

    /// <summary>Reports required fields that the template doesn't set, if a content check is running.</summary>
    void CheckComplete(XElement element, PatternComponent component)
    {
        if (TemplateProblems.Collected is null) return;
        mChecks.Add(() =>
        {
            foreach (var member in RequiredFields.Of(component.Type))
                if (!component.Written.Contains(member.Name)) Problem(element, $"{component.Type.Name} needs its {member.Name}");
        });
    }

    void Problem(XObject where, string text) => TemplateProblems.Add($"{Place(where)}: {text}");

    string Place(XObject where) => $"{ShortPath(mFile)}:{((IXmlLineInfo)where).LineNumber}";

    static string ShortPath(string file) => Path.GetRelativePath(ContentFiles.Root, file);
}
