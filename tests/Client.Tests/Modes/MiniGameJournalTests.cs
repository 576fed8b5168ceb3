using Engine;
using QZ_MiniTasks;

namespace Client.Tests;

/// <summary>What players see and hear in each mini-game, from the first mistake to the last touch.</summary>
public sealed class MiniGameJournalTests : IDisposable
{
    /// <summary>Number of touches and of movements that are recorded for each mini-game. The later ones are alike.</summary>
    const int kRecordedTouches = 6;

    const float kFrame = 0.01f, kRecoveryTime = 2.4f, kOpeningTime = 0.5f, kClosingTime = 0.4f, kHesitationTime = 5;

    /// <summary>Seconds until a mini-game that is won has closed.</summary>
    const float kVictoryTime = 5;

    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose()
    {
        Hand.Released = Hand.Dragged = null;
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
            Hand.Released = Hand.Dragged = null;
            App.RestartRandom();
            Step("begins", () => host.StartMiniTask(kind, place), kOpeningTime);
            if (MiniGameSlips.All.TryGetValue(game, out var makeMistake))
            {
                // The second time shows whether the game has recovered from the first mistake.
                for (int slip = 1; slip <= 2; slip++)
                {
                    makeMistake(host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
                    journal.RecordStep($"{game}, slip {slip}");
                    App.Advance(kRecoveryTime);
                    journal.RecordStep($"{game} goes on");
                }
            }
            Step("waits for the player", () => { }, kHesitationTime);
            Step("is closed early", () => Hand.Tap(host.Node.Find("CloseGameButton")!), kClosingTime);
            Step("begins anew", () => host.StartMiniTask(kind, place), kOpeningTime);
            Hand.Dragged = () =>
            {
                moves++;
                if (moves <= kRecordedTouches) journal.RecordStep($"{game}, move {moves}");
            };
            Hand.Released = () =>
            {
                touches++;
                if (touches <= kRecordedTouches) journal.RecordStep($"{game}, touch {touches}");
            };
            play(host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
            journal.RecordStep($"{game} is won after {touches} touches");
            App.Advance(kVictoryTime);
            Assert.Equal(QZMiniTasks.eNone, host.mCurrentActiveMiniTask);

            void Step(string what, Action happens, float seconds)
            {
                happens();
                App.Advance(seconds);
                journal.RecordStep($"{game} {what}");
            }
        }
        journal.Close();
    }
}
