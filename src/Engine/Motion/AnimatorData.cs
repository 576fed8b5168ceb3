using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>The clips, states and transitions in a file of <c>content/animations</c>.</summary>
public class AnimatorData
{
    /// <summary>Values of one property over time.</summary>
    /// <param name="Of">The property, after the path of its node: "Card.Scale".</param>
    /// <param name="Curve">How the value changes from one key to the next; null for an even change.</param>
    internal sealed record Track(string Of, float[] Times, string[] Values, Curve? Curve, int Line);

    /// <summary>A call that is made when a clip reaches a time.</summary>
    internal sealed record Mark(float At, string Call, int Line);

    internal sealed record Clip(string Name, float Length, Track[] Tracks, Mark[] Marks);

    /// <summary>A state plays a clip of this file, an animation of the skeleton below the animator, or both.</summary>
    /// <param name="Skeleton">Name of the skeleton's animation; empty for none.</param>
    /// <param name="SpeedFrom">Parameter by which the speed is multiplied; empty for none.</param>
    internal sealed record State(string Name, Clip? Clip, string Skeleton, bool Loop, float Speed, string SpeedFrom);

    /// <summary>A condition of a transition, such as "Speed above 0.1", "not IsDead" or "Hit".</summary>
    /// <param name="How">"above", "below", "is", "is not" or "not"; empty for a parameter that must be set.</param>
    internal readonly record struct Test(string Parameter, string How, float Value);

    /// <summary>A transition to another state. It is possible from any state if <paramref name="From"/> is empty.</summary>
    internal sealed record Transition(string From, string To, Test[] Tests);

    AnimatorData(string name) => Name = name;

    public string Name { get; }
    internal Clip[] Clips { get; private set; } = [];
    internal State[] States { get; private set; } = [];
    internal Transition[] Transitions { get; private set; } = [];

    internal static AnimatorData Read(string file) => Read(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));

    /// <summary>Reads an animation file. An exception names the line that is wrong.</summary>
    internal static AnimatorData Read(string name, string xml)
    {
        var root = XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!;
        var data = new AnimatorData(name);
        // States refer to clips, and transitions to states, so they are read in this order.
        data.Clips = [.. root.Elements("Clip").Select(ReadClip)];
        data.States = [.. root.Elements("State").Select(data.ReadState)];
        data.Transitions = [.. root.Elements("Go").Select(data.ReadTransition)];
        foreach (var element in root.Elements())
        {
            if (element.Name.LocalName is not ("Clip" or "State" or "Go")) throw Fault(element, $"an animation file has no {element.Name}");
        }
        return data;
    }

    internal State? Find(string state)
    {
        foreach (var known in States)
            if (known.Name == state) return known;
        return null;
    }

    static Clip ReadClip(XElement element)
    {
        AllowOnly(element, "name", "length");
        return new(
            Text(element, "name"),
            Number(element, Text(element, "length")),
            [.. element.Elements("Keys").Select(ReadTrack)],
            [.. element.Elements("Mark").Select(mark => new Mark(Number(mark, Text(mark, "at")), Text(mark, "call"), LineOf(mark)))]);
    }

    static Track ReadTrack(XElement element)
    {
        AllowOnly(element, "of", "at", "curve");
        var keys = Text(element, "at").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var curveText = element.Attribute("curve")?.Value;
        var curve = curveText == null ? null : Curve.Parse(curveText);
        if (curveText != null && curve == null) throw Fault(element, $"\"{curveText}\" is no curve");
        if (keys.Length == 0 || keys.Any(key => !key.Contains(' '))) throw Fault(element, "a key is a time and a value");
        return new(
            Text(element, "of"),
            [.. keys.Select(key => Number(element, key[..key.IndexOf(' ')]))],
            [.. keys.Select(key => key[(key.IndexOf(' ') + 1)..].Trim())],
            curve,
            LineOf(element));
    }

    State ReadState(XElement element)
    {
        AllowOnly(element, "name", "clip", "skeleton", "loop", "speed");
        var clipName = element.Attribute("clip")?.Value;
        var clip = Array.Find(Clips, c => c.Name == clipName);
        if (clipName != null && clip == null) throw Fault(element, $"there is no clip {clipName}");
        // The speed is a number or the name of a parameter.
        var speed = element.Attribute("speed")?.Value ?? "1";
        var isNumber = float.TryParse(speed, NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return new(
            Text(element, "name"), clip, element.Attribute("skeleton")?.Value ?? "", element.Attribute("loop")?.Value == "yes",
            Speed: isNumber ? number : 1, SpeedFrom: isNumber ? "" : speed);
    }

    Transition ReadTransition(XElement element)
    {
        AllowOnly(element, "from", "to", "when");
        string from = element.Attribute("from")?.Value ?? "";
        string to = Text(element, "to");
        foreach (var state in new[] { from, to })
        {
            if (state != "" && Find(state) == null) throw Fault(element, $"there is no state {state}");
        }
        var tests = (element.Attribute("when")?.Value ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return new(from, to, [.. tests.Select(test => ReadTest(element, test))]);
    }

    static Test ReadTest(XElement element, string test) => test.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
    {
        [var name] => new(name, How: "", Value: 0),
        ["not", var name] => new(name, "not", Value: 0),
        [var name, "not", var value] => new(name, "is not", ReadTestValue(element, value)),
        [var name, ("above" or "below" or "is") and var how, var value] => new(name, how, ReadTestValue(element, value)),
        _ => throw Fault(element, $"\"{test}\" is no test"),
    };

    static float ReadTestValue(XElement element, string text) => text switch
    {
        "yes" => 1,
        "no" => 0,
        _ => Number(element, text),
    };

    static string Text(XElement element, string name) => element.Attribute(name)?.Value ?? throw Fault(element, $"{element.Name} needs {name}");

    static float Number(XElement element, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : throw Fault(element, $"\"{text}\" is no number");

    static void AllowOnly(XElement element, params string[] known)
    {
        foreach (var attribute in element.Attributes())
        {
            if (!known.Contains(attribute.Name.LocalName)) throw Fault(element, $"{element.Name} has no {attribute.Name}");
        }
    }

    static int LineOf(XElement element) => ((IXmlLineInfo)element).LineNumber;

    static FormatException Fault(XElement element, string what) => new($"line {LineOf(element)}: {what}");
}
