using System.Numerics;
using Engine;
using QZ_MiniTasks;
using static QZ_MiniTasks.QZMiniTasks;
using QZ_MiniTasks.RunningWater;

namespace Client.Tests;

/// <summary>Plays the mini-games of the tasks with a hand on the mouse.</summary>
public sealed class MiniGameTests : IDisposable
{
    static readonly Dictionary<string, (QZMiniTasks Kind, string? Place, Action<Node> Play)> sGames = new()
    {
        ["tap"] = (eAdjustTheTap, null, TurnTheTap),
    };

    readonly TestGame mGame = TestGame.BeforeTest();

    public MiniGameTests() => Content.Get<Template>("MiniTaskHost")!.Make();

    public static TheoryData<string> Games => [.. sGames.Keys];

    static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;

    public void Dispose() => mGame.Dispose();

    [Theory]
    [MemberData(nameof(Games))]
    public void A_mini_game_is_won_once_by_hand_and_is_fresh_when_it_opens_again(string game)
    {
        var (kind, place, play) = sGames[game];
        var won = 0;
        Host.OnMiniTaskCompleted += () => won++;
        for (var round = 1; round <= 2; round++)
        {
            Host.StartMiniTask(kind, place);
            App.Advance(0.5f);
            play(Host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
            App.Advance(5);
            Assert.Equal(round, won);
            Assert.Equal(eNone, Host.mCurrentActiveMiniTask);
        }
    }

    static void TurnTheTap(Node panel)
    {
        var wheel = panel.Find("handle")!;
        var middle = wheel.WorldPosition;
        var wanted = panel.Get<RWGamePlayController>()!.RequiredWaterLevel * 360;
        Hand.Press(middle + new Vector2(0, 150));
        // a first small move only begins the drag
        for (var angle = 0f; angle < wanted; angle += 5) Turn(angle);
        Turn(wanted);
        Hand.Release();
        App.Advance(1.2f);

        void Turn(float angle) => Hand.Move(middle + 150 * new Vector2(MathF.Sin(float.DegreesToRadians(angle)), MathF.Cos(float.DegreesToRadians(angle))), 1);
    }
}
