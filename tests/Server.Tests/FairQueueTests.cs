using System.Diagnostics;
using Server.Tests.Rooms;

namespace Server.Tests;

/// <summary>Who is served next, and who waits.</summary>
[Collection(nameof(MeasuredAlone))]
public sealed class FairQueueTests
{
    readonly Jumps _time = new();
    readonly FairQueue _queue = new();
    readonly List<string> _done = [];
    readonly Bills _bills;
    readonly Bill _mob, _ann;

    public FairQueueTests()
    {
        _bills = new Bills(new ServerClock(machine: _time));
        (_mob, _ann) = (_bills.Of("mob"), _bills.Of("ann"));
    }

    [Fact]
    public void What_is_done_for_a_player_is_on_his_bill_and_who_owes_least_comes_first()
    {
        for (int i = 0; i < 3; i++) Add(_mob, "mob " + i, bytes: 100_000);
        _queue.Run(TimeSpan.Zero);
        Add(_ann, "ann", bytes: 100);
        DoAll();
        Assert.Equal(["mob 0", "ann", "mob 1", "mob 2"], _done);
    }

    [Fact]
    public void What_is_known_to_take_long_lets_short_things_pass_though_nobody_owes_anything()
    {
        for (int time = 0; time < 2; time++)
        {
            for (int i = 0; i < 3; i++) _queue.Add(_bills.Of($"mob {time} {i}"), () => Thread.Sleep(10), "search");
            _ann.AddMessage(1000);
            Add(_ann, "ann", bytes: 100);
            if (time == 0) DoAll();
        }
        _queue.Run(TimeSpan.Zero);
        Assert.Equal(["ann", "ann"], _done);
    }

    [Fact]
    public void Who_owes_too_much_waits_until_he_has_paid_and_nobody_else_does()
    {
        for (int i = 0; i < 20; i++) Add(_mob, "mob", bytes: 1_000_000);
        DoAll();
        Assert.InRange(_done.Count, 1, 10);
        Task hasRoom = _queue.HasRoomFor(_mob).AsTask();
        Assert.Equal((false, true), (hasRoom.IsCompleted, _queue.HasRoomFor(_ann).AsTask().IsCompleted));

        Add(_ann, "ann", bytes: 100);
        DoAll();
        Assert.Equal("ann", _done[^1]);
        for (int minute = 0; minute < 10; minute++)
        {
            _time.Jump(TimeSpan.FromMinutes(1));
            DoAll();
        }
        Assert.True(hasRoom.IsCompleted);
        Assert.Equal(20, _done.Count(who => who == "mob"));
    }

    [Fact]
    public void Whose_line_is_open_keeps_his_bill_however_many_others_come()
    {
        for (int i = 0; i < 10_010; i++) _bills.Of("player " + i);
        Assert.Same(_ann, _bills.Of("ann"));
    }

    [Fact]
    public void A_newcomer_waits_for_no_debt_of_his_household_but_comes_after_who_owes_less()
    {
        for (int i = 0; i < 10; i++)
        {
            Bill stranger = _bills.OfNewcomer(null);
            while (stranger.Wait == TimeSpan.Zero) stranger.AddMessage(1_000_000);
            Add(stranger, "a stranger", bytes: 100);
        }
        _ann.AddMessage(2_000_000);
        Add(_bills.OfNewcomer(null), "a newcomer", bytes: 100);
        Add(_ann, "ann", bytes: 100);
        DoAll();
        Assert.Equal(["ann", "a newcomer"], _done);
    }

    [Fact]
    public void Nobody_pays_twice_or_for_what_is_done_on_another_bill()
    {
        DateTimeOffset now = _mob.PaidAt;
        var watch = Stopwatch.StartNew();
        _ann.Pay(() => _mob.Pay(() => _mob.Pay(() => Thread.Sleep(200))));
        TimeSpan owed = _mob.PaidAt - now;
        // half of a thread's time is his
        Assert.InRange(owed, TimeSpan.FromSeconds(0.4), 2 * watch.Elapsed);
        Assert.InRange(_ann.PaidAt - now, TimeSpan.Zero, owed / 2);
    }

    [Fact]
    public void Ten_thousand_who_owe_something_are_not_looked_through_for_each_who_comes()
    {
        for (int i = 0; i < 12_000; i++) _bills.Of("player " + i).AddMessage(100_000);
        Assert.InRange(_time.Looks, 12_000, 100_000);
    }

    [Fact]
    public async Task Who_looks_for_work_after_the_end_is_not_kept()
    {
        _queue.Close();
        Assert.False(await Task.Run(() => _queue.Run(Timeout.InfiniteTimeSpan)).WaitAsync(TimeSpan.FromMinutes(1)));
    }

    void DoAll()
    {
        while (_queue.Run(TimeSpan.Zero)) { }
    }

    void Add(Bill payer, string what, int bytes) => _queue.Add(payer, () =>
    {
        _done.Add(what);
        Bill.Paying.AddMessage(bytes);
    });
}
