using Engine;
using Protocol.Rooms;

namespace Client.Tests;

public sealed class MatchSettingTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void EveryOptionThatIsOfferedChangesOneRuleAndTravels()
    {
        GameSettingOption[] offered = [.. Enum.GetValues<GameSettingOption>().Where(option => option is >= 0 and <= GameSettingOption.eLockLobby)];
        foreach (var option in offered)
        {
            var rules = new GameSettings();
            foreach (var other in offered) rules.Write(other, 0, false);
            rules.Write(option, 1, true);
            var received = new GameSettings().WithSFS(rules.ToSFS());
            Assert.Equal([option], offered.Where(other => received.Read(other) == 1));
        }
    }

    [Fact]
    public void QuickTapsOnAStepperAllCountAndStopAtItsEnd()
    {
        var stepper = Content.Get<Template>("MatchStepperCell")!.Make().GetAllBelow<QZRangeUpdateBtn>().Single();
        List<float> told = [];
        stepper.Initialize(new(0.25f, 0.5f, 2, told.Add, told.Add), 1.5f, canEdit: true, disableBg: false);
        for (int i = 0; i < 4; i++) stepper.OnIncrementValueBtnClicked();
        stepper.OnDecrementValueBtnClicked();
        Assert.Equal([1.75f, 2, 1.75f], told);
    }
}
