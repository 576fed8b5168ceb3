using Client;
using Engine;
using Protocol.Rooms;

namespace Quorrels;

/// <summary>Opens one screen by itself, with sample data, so that it can be looked at.</summary>
static class SampleScreen
{
    /// <summary>Above home, where some screens of a match would lie too low.</summary>
    const int kInFront = 900;

    static Node? sNode;
    static string? sFile;
    static State? sRoom;
    static Game? sRound;

    internal static bool IsOpen => sNode.IsAlive();
    internal static string Name { get; private set; } = "";

    static GameManager Game => GameManager.GetInstance();
    static ServerMatchEventHandler Payer => Game.IsACS() ? Game.acsMatchEventHandler : Game.gameDataMatchEventHandler;

    internal static void Open(string name, string? file)
    {
        Close();
        ToldReport.Begin();
        App.RestartLuck();
        if (Content.Get<Template>(name) is not { } template) throw new DriveException($"there is no screen {name}");
        (Name, sFile) = (name, file);
        if (UIManager.Instance.IsAlive() && template.Pattern?.Roots[0].Components.Exists(component => typeof(PopUp).IsAssignableFrom(component.Type)) == true)
        {
            var data = SampleData.Read(name, file);
            // a real match is not disturbed
            if (data.TryGet(SampleData.kRoom, out object? room) && !Game.SFS.IsConnectedToGameRoom())
            {
                (Game.GameData.State, Game.GameData.Game) = (sRoom, sRound) = (room as State, room as Game);
                if (data.TryGet(SampleData.kPay, out GameEndResponse pay)) Pay(pay);
            }
            UIManager.Instance.QueuePush(new PopUp.Id(name), data, callback: screen =>
            {
                if (sRoom is not null && screen.overrideManagedSorting) UIManager.Instance.UpdateSortOrder(screen.id, kInFront);
            });
            return;
        }
        sNode = Stand();
        template.Make(sNode);
    }

    internal static void Close()
    {
        sNode?.Destroy();
        if (Name != "" && UIManager.Instance.IsAlive() && UIManager.Instance.GetScreen(new PopUp.Id(Name)) is not null)
            UIManager.Instance.CloseScreenById(Name);
        if (sRoom is not null || sRound is not null)
        {
            Payer.ResetEndStats();
            Game.RestGameEndResponse();
        }
        if (sRoom is not null && Game.GameData.State == sRoom) Game.GameData.State = null;
        if (sRound is not null && Game.GameData.Game == sRound) Game.GameData.Game = null;
        (Name, sRoom, sRound) = ("", null, null);
    }

    static void Pay(GameEndResponse pay)
    {
        Payer.SetEndStats(pay);
        Game.OnMatchEndResponse(pay);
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
