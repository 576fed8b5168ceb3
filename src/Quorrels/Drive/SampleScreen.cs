using System.Text.Json.Nodes;
using Client;
using Engine;

namespace Quorrels;

/// <summary>Opens one screen alone, with sample data, so that it can be looked at.</summary>
static class SampleScreen
{
    static Node? sNode;
    static JsonNode? sData;

    internal static bool IsOpen => sNode.IsAlive();
    internal static string Name { get; private set; } = "";

    internal static void Open(string name, JsonNode? data)
    {
        sNode?.Destroy();
        (Name, sData) = (name, data);
        if (Content.Get<Template>(name) is not { } template) throw new DriveException($"there is no screen {name}");
        if (UIManager.Instance.IsAlive() && template.Pattern?.Roots[0].Components.Exists(component => typeof(PopUp).IsAssignableFrom(component.Type)) == true)
        {
            UIManager.Instance.QueuePush(new PopUp.Id(name), DataOf(data));
            return;
        }
        sNode = Stand();
        template.Make(sNode);
    }

    internal static void OpenAgain() => Open(Name, sData);

    /// <summary>What a screen stands on that no manager shows.</summary>
    static Node Stand()
    {
        var stand = new Node("Sample");
        stand.TakeRect(Rect.Filling);
        stand.Add<Canvas>();
        return stand;
    }

    static PopUp.Data DataOf(JsonNode? json)
    {
        var data = new PopUp.Data();
        if (json is not JsonObject values) return data;
        foreach (var (key, value) in values)
            if (value is not null) data.Add(key, Protocol.Json.Read(value.ToJsonString()) ?? "");
        return data;
    }
}
