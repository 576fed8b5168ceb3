using Engine;
using QZ_MiniTasks;

namespace Client.Tests;

/// <summary>What one sees and hears of the tasks' mini-games from the first slip to the last touch.</summary>
public sealed class MiniGameJournalTests : IDisposable
{
    /// <summary>Of many touches alike the first ones are enough.</summary>
    const int kMostTouches = 6;

    const float kFrame = 0.01f, kRecovers = 2.4f, kOpens = 0.5f, kLeaves = 0.4f, kHesitates = 5;

    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose()
    {
        Hand.Lifted = Hand.MovedOn = null;
        mGame.Dispose();
    }

    [Fact]
    public void Each_mini_game_answers_each_touch_until_it_is_won()
    {
        App.Pace = () => kFrame;
        TestGame.Boot();
        Content.Get<Template>("MiniTaskHost")!.Make();
        var host = QZ_MiniTasksManager.mInstance!;
        using var journal = new Journal("mini_games");
        foreach (var (game, (kind, place, play)) in MiniGameTests.sGames)
        {
            int touches = 0, moves = 0;
            Hand.Lifted = Hand.MovedOn = null;
            App.RestartLuck();
            See("begins", () => host.StartMiniTask(kind, place), kOpens);
            // a slip may happen twice, and the right way stays open
            for (int slip = 1; slip <= 2 && MiniGameSlips.All.TryGetValue(game, out var err); slip++)
            {
                err(host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
                journal.Note($"{game}, slip {slip}");
                App.Advance(kRecovers);
                journal.Note($"{game} goes on");
            }
            See("waits for him", () => { }, kHesitates);
            See("gives it up", () => Hand.Tap(host.Node.Find("CloseGameButton")!), kLeaves);
            See("begins anew", () => host.StartMiniTask(kind, place), kOpens);
            Hand.MovedOn = () =>
            {
                if (++moves <= kMostTouches) journal.Note($"{game}, move {moves}");
            };
            Hand.Lifted = () =>
            {
                if (++touches <= kMostTouches) journal.Note($"{game}, touch {touches}");
            };
            play(host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
            journal.Note($"{game} is won after {touches} touches");
            App.Advance(5);
            Assert.Equal(QZMiniTasks.eNone, host.mCurrentActiveMiniTask);

            void See(string what, Action happens, float seconds)
            {
                happens();
                App.Advance(seconds);
                journal.Note($"{game} {what}");
            }
        }
        journal.Close();
    }
}
