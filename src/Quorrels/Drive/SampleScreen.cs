using Client;
using Engine;
using Protocol.Rooms;

namespace Quorrels;

/// <summary>Opens a screen on its own, with sample data, so that it can be looked at.</summary>
static class SampleScreen
{
    /// <summary>Sort order in front of the home screen, which would otherwise hide some screens of a match.</summary>
    const int kFrontSortOrder = 900;

    /// <summary>Sort order of the canvas for a screen that the UI manager does not show.</summary>
    const int kOwnCanvasOrder = 1000;

    static Node? sNode;
    static string? sFile;
    static State? sActorRoom;
    static Game? sClassicRoom;

    /// <summary>True while the screen is shown on a canvas of its own, and not by the UI manager.</summary>
    internal static bool IsOnOwnCanvas => sNode.IsAlive();
    internal static string Name { get; private set; } = "";

    static GameManager Manager => GameManager.GetInstance();
    static ServerMatchEventHandler RewardHandler => Manager.IsACS() ? Manager.acsMatchEventHandler : Manager.gameDataMatchEventHandler;

    /// <param name="file">File with the sample data; null for the file that belongs to the screen.</param>
    internal static void Open(string name, string? file)
    {
        Close();
        ScreenChanges.Begin();
        App.RestartRandom(); // With a seed, the screen looks the same each time.
        if (Content.Get<Template>(name) is not { } template) throw new DriveException($"there is no screen {name}");
        Name = name;
        sFile = file;
        if (UIManager.Instance.IsAlive() && IsPopUp(template))
        {
            OpenPopUp(name, SampleData.Read(name, file));
            return;
        }
        sNode = MakeCanvas();
        template.Make(sNode);
    }

    static void OpenPopUp(string name, PopUp.Data data)
    {
        // The data of a real match must not be replaced.
        if (data.TryGet(SampleData.kRoom, out object? room) && !Manager.SFS.IsConnectedToGameRoom())
        {
            // The sample describes one of the two kinds of room. The other one becomes null.
            sActorRoom = room as State;
            sClassicRoom = room as Game;
            Manager.GameData.State = sActorRoom;
            Manager.GameData.Game = sClassicRoom;
            if (data.TryGet(SampleData.kPay, out GameEndResponse pay)) ApplyRewards(pay);
        }
        UIManager.Instance.QueuePush(new PopUp.Id(name), data, callback: screen =>
        {
            // Some popups of actor-component rooms have a sort order below all other screens.
            if (sActorRoom is not null && screen.overrideManagedSorting) UIManager.Instance.UpdateSortOrder(screen.id, kFrontSortOrder);
        });
    }

    static bool IsPopUp(Template template) =>
        template.Pattern?.Roots[0].Components.Exists(component => typeof(PopUp).IsAssignableFrom(component.Type)) == true;

    internal static void Close()
    {
        sNode?.Destroy();
        if (Name != "" && UIManager.Instance.IsAlive() && UIManager.Instance.GetScreen(new PopUp.Id(Name)) is not null)
            UIManager.Instance.CloseScreenById(Name);
        if (sActorRoom is not null || sClassicRoom is not null)
        {
            // The handler depends on the kind of room, so this comes before the room is removed.
            RewardHandler.ResetEndStats();
            Manager.RestGameEndResponse();
        }
        if (sActorRoom is not null && Manager.GameData.State == sActorRoom) Manager.GameData.State = null;
        if (sClassicRoom is not null && Manager.GameData.Game == sClassicRoom) Manager.GameData.Game = null;
        Name = "";
        sActorRoom = null;
        sClassicRoom = null;
    }

    static void ApplyRewards(GameEndResponse pay)
    {
        RewardHandler.SetEndStats(pay);
        Manager.OnMatchEndResponse(pay);
    }

    internal static void OpenAgain()
    {
        if (Name != "") Open(Name, sFile);
    }

    /// <summary>Creates the canvas for a screen that the UI manager does not show.</summary>
    static Node MakeCanvas()
    {
        var root = new Node("Sample");
        root.TakeRect(Rect.Filling);
        root.Add<Canvas>().Order = kOwnCanvasOrder;
        return root;
    }
}
