using Client;
using Engine;

namespace Quorrels;

/// <summary>Opens one screen by itself, with sample data, so that it can be looked at.</summary>
static class SampleScreen
{
    static Node? sNode;
    static string? sFile;

    internal static bool IsOpen => sNode.IsAlive();
    internal static string Name { get; private set; } = "";

    internal static void Open(string name, string? file)
    {
        Close();
        if (Content.Get<Template>(name) is not { } template) throw new DriveException($"there is no screen {name}");
        (Name, sFile) = (name, file);
        if (UIManager.Instance.IsAlive() && template.Pattern?.Roots[0].Components.Exists(component => typeof(PopUp).IsAssignableFrom(component.Type)) == true)
        {
            UIManager.Instance.QueuePush(new PopUp.Id(name), SampleData.Read(name, file));
            return;
        }
        sNode = Stand();
        template.Make(sNode);
    }

    internal static void Close()
    {
        sNode?.Destroy();
        if (Name != "" && UIManager.Instance.IsAlive() && UIManager.Instance.GetScreen(new PopUp.Id(Name)) is not null) UIManager.Instance.CloseScreenById(Name);
        Name = "";
    }

    internal static void OpenAgain()
    {
        if (Name != "") Open(Name, sFile);
    }

    /// <summary>What a screen stands on that no manager shows.</summary>
    static Node Stand()
    {
        var stand = new Node("Sample");
        stand.TakeRect(Rect.Filling);
        stand.Add<Canvas>().Order = 1000;
        return stand;
    }
}
