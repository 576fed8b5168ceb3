/*
 * Checks the settings of a match from the rules to the controls that change them. The first test
 * writes options into the rules and sends them through the format used for the room. The others
 * make cells from the game's templates, initialise them with callbacks that record the reported
 * values, and operate them as a player would.
 */
using Engine;
using Protocol.Rooms;

namespace Client.Tests;

public sealed class MatchSettingTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Every_match_option_changes_one_rule_and_is_sent_to_the_room()
    {
        GameSettingOption[] options = Enum.GetValues<GameSettingOption>();
        foreach (var option in options)
        {
            var rules = new GameSettings();
            // Switching everything off first removes the defaults, so that a 1 found later can
            // only come from the option under test.
            foreach (var other in options) rules.Write(other, value: 0, isOn: false);
            rules.Write(option, value: 1, isOn: true);
            var received = new GameSettings().WithSFS(rules.ToSFS());
            // If two options shared a rule, or one were lost on the way to the room, this list
            // would have more or fewer than one entry.
            Assert.Equal([option], options.Where(other => received.Read(other) == 1));
        }
    }

    [Fact]
    public void Quick_taps_on_a_stepper_all_count_and_stop_at_its_end()
    {
        var stepper = Content.Get<Template>("MatchStepperCell")!.Make().GetAllBelow<QZRangeUpdateBtn>().Single();
        List<float> reported = [];
        var detail = new QZRangeUpdateBtnDetail(
            IncrementStep: 0.25f, MinValue: 0.5f, MaxValue: 2, OnIncrementBtnClicked: reported.Add, OnDecrementBtnClicked: reported.Add);
        stepper.Initialize(detail, currentValue: 1.5f, canEdit: true, disableBg: false, GameSettingOption.ePlayerSpeed);
        // From 1.5 the taps lead to 1.75 and 2. The other two would exceed the maximum and report
        // nothing, so the step back starts from 2 and reports 1.75.
        for (int i = 0; i < 4; i++) stepper.OnIncrementValueBtnClicked();
        stepper.OnDecrementValueBtnClicked();
        Assert.Equal([1.75f, 2, 1.75f], reported);
    }

    [Fact]
    public void The_task_bar_option_is_shown_as_a_switch()
    {
        var cell = Content.Get<Template>("MatchStepperCell")!.Make();
        List<float> reported = [];
        var detail = new QZRangeUpdateBtnDetail(
            IncrementStep: 1, MinValue: 0, MaxValue: 1, OnIncrementBtnClicked: reported.Add, OnDecrementBtnClicked: reported.Add,
            RangeTextValues: ["Never", "Always"]);
        var stepper = cell.GetAllBelow<QZRangeUpdateBtn>().Single();
        stepper.Initialize(detail, currentValue: 0, canEdit: true, disableBg: false, GameSettingOption.eTaskBarUpdates);
        var knob = cell.GetAllBelow<Toggle>().Single();
        // The cell contains a switch besides its buttons, so the test must check that it is
        // visible and not only that it exists.
        Assert.True(knob.Node.IsActive);
        Assert.False(knob.IsOn);
        knob.IsOn = true;
        knob.IsOn = false;
        // Turning the switch on reports the maximum, 1, and turning it off the minimum, 0, through
        // the same callbacks that the buttons use.
        Assert.Equal([1, 0], reported);
    }

    [Fact]
    public void A_switch_is_described_as_ON_or_OFF()
    {
        var item = new QZGameSettingItem { ValueType = GameSettingValueUpdateType.eToggle };
        Assert.Equal(["OFF", "ON"], new[] { 0f, 1f }.Select(value => GamePlaySettingManager.GetSettingValueTextFor(item, value)));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(4, 1)]
    [InlineData(10, 3)]
    public void A_grid_shows_all_records_and_ends_with_a_partial_row(int records, int rows)
    {
        var grid = Content.Get<Template>("PosterGrid")!.Make().Get<PoolableGridView>()!;
        Data[] data = [.. Enumerable.Range(0, records).Select(_ => new Data())];
        // With four cells in a row, 10 records need three rows, the last with two records, and 0
        // records need none.
        grid.Init(numOfCellsPerRow: 4, getDataFunc: () => data, getCellViewSizeFunc: () => 100, setCellViewFunc: null);
        App.Advance(0.1f);
        Assert.Equal(rows, grid.Node.GetAllBelow<PoolableGridRowView>().Length);
        // A partial row may have cells without a record, so only those with data are counted.
        Assert.Equal(records, grid.Node.GetAllBelow<PoolableGridCellView>().Count(cell => cell.GetData() != null));
    }
}
