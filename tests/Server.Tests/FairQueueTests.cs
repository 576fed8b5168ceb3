using Server.Tests.Rooms;

namespace Server.Tests;

/// <summary>Tests whom the server serves next, and who has to wait.</summary>
public sealed class FairQueueTests
{
    readonly ManualTime _time = new();
    readonly FairQueue _queue = new();
    readonly List<string> _done = [];
    readonly ServerClock _clock;
    readonly Bills _bills;
    readonly Bill _mob, _ann;

    public FairQueueTests()
    {
        _clock = new ServerClock(machine: _time);
        _bills = new Bills(_clock);
        _mob = _bills.Of("mob");
        _ann = _bills.Of("ann");
    }

    [Fact]
    public void Work_is_charged_to_its_player_and_the_player_who_owes_least_comes_first()
    {
        for (int i = 0; i < 3; i++) Add(_mob, "mob " + i, bytes: 100_000);
        _queue.Run(TimeSpan.Zero);
        Add(_ann, "ann", bytes: 100);
        RunUntilIdle();
        Assert.Equal(["mob 0", "ann", "mob 1", "mob 2"], _done);
    }

    [Fact]
    public void A_slow_kind_of_request_waits_for_short_ones_even_if_its_player_owes_nothing()
    {
        AddSearchesAndShortRequest();
        RunUntilIdle(); // the queue learns how long a search takes
        Assert.Equal(["ann"], _done);

        AddSearchesAndShortRequest();
        _queue.Run(TimeSpan.Zero);
        Assert.Equal(["ann", "ann"], _done);

        void AddSearchesAndShortRequest()
        {
            _time.Jump(TimeSpan.FromMinutes(1)); // all debts are paid
            for (int i = 0; i < 3; i++) _queue.Add(_bills.Of("mob " + i), () => _time.Jump(TimeSpan.FromMilliseconds(10)), "search");
            _ann.AddMessage(1000); // so only Ann owes something
            Add(_ann, "ann", bytes: 100);
        }
    }

    [Theory]
    [InlineData(1, 5)]
    [InlineData(50, 12)] // after many slow requests, the next one comes as late as if its player owed ten seconds
    public void A_player_who_owes_nothing_comes_before_a_flooding_one_however_slow_the_request_is(int slowRequests, int secondsOwed)
    {
        for (int i = 0; i < slowRequests; i++) _queue.Add(_bills.Of("bob " + i), () => _time.Jump(TimeSpan.FromSeconds(2)), "record");
        RunUntilIdle();
        const int kBytesPerSecond = 400_000;
        _mob.AddMessage(secondsOwed * kBytesPerSecond);
        Add(_mob, "mob", bytes: 100);
        Add(_ann, "ann", bytes: 100, "record");
        _queue.Run(TimeSpan.Zero);
        Assert.Equal(["ann"], _done);
    }

    [Fact]
    public void Only_a_player_who_owes_too_much_has_to_wait()
    {
        for (int i = 0; i < 20; i++) Add(_mob, "mob", bytes: 1_000_000);
        RunUntilIdle();
        Assert.InRange(_done.Count, 1, 10);
        Task hasSpace = _queue.WaitForSpace(_mob).AsTask();
        Assert.False(hasSpace.IsCompleted);
        Assert.True(_queue.WaitForSpace(_ann).AsTask().IsCompleted);

        Add(_ann, "ann", bytes: 100);
        RunUntilIdle();
        Assert.Equal("ann", _done[^1]);
        // A changed date doesn't count as time that has passed.
        _time.Ahead = TimeSpan.FromDays(1);
        Assert.False(_queue.Run(TimeSpan.Zero));
        for (int minute = 0; minute < 10; minute++)
        {
            _time.Jump(TimeSpan.FromMinutes(1));
            RunUntilIdle();
        }
        Assert.True(hasSpace.IsCompleted);
        Assert.Equal(20, _done.Count(who => who == "mob"));
    }

    [Fact]
    public void A_connected_players_bill_is_kept_however_many_others_come()
    {
        // With more than 10,000 bills, those that are paid are removed. But this test still holds Ann's, as an open connection would.
        for (int i = 0; i < 10_010; i++) _bills.Of("player " + i);
        Assert.Same(_ann, _bills.Of("ann"));
    }

    [Fact]
    public void A_new_player_is_not_delayed_by_debts_of_the_household_but_comes_after_players_who_owe_less()
    {
        // All callers without an address belong to the same household.
        for (int i = 0; i < 10; i++)
        {
            Bill stranger = _bills.OfNewcomer(caller: null);
            while (stranger.Wait == TimeSpan.Zero) stranger.AddMessage(1_000_000);
            Add(stranger, "a stranger", bytes: 100);
        }
        _ann.AddMessage(2_000_000);
        Add(_bills.OfNewcomer(caller: null), "a newcomer", bytes: 100);
        Add(_ann, "ann", bytes: 100);
        RunUntilIdle();
        Assert.Equal(["ann", "a newcomer"], _done);
    }

    [Fact]
    public void Nested_work_is_charged_once_and_only_to_the_player_for_whom_it_is_done()
    {
        var worked = TimeSpan.FromSeconds(0.2);
        _ann.RunAndCharge(WorkForMob);
        // A player may use half of a thread's time, so the work is paid after twice as long.
        Assert.Equal((2 * worked, TimeSpan.Zero), (_mob.PaidAt - _clock.Steady, _ann.PaidAt - _clock.Steady));

        void WorkForMob() => _mob.RunAndCharge(() => _mob.RunAndCharge(Work));

        void Work() => _time.Jump(worked);
    }

    [Fact]
    public void Adding_a_player_does_not_search_through_thousands_of_unpaid_bills()
    {
        for (int i = 0; i < 12_000; i++) _bills.Of("player " + i).AddMessage(100_000);
        // The clock is read for each bill that is checked.
        Assert.InRange(_time.Reads, 12_000, 100_000);
    }

    [Fact]
    public async Task A_closed_queue_does_not_block_a_thread_that_looks_for_work()
    {
        _queue.Close();
        Assert.False(await Task.Run(() => _queue.Run(Timeout.InfiniteTimeSpan)).WaitAsync(TimeSpan.FromMinutes(1)));
    }

    void RunUntilIdle()
    {
        while (_queue.Run(TimeSpan.Zero)) { }
    }

    void Add(Bill payer, string what, int bytes, string kind = "") => _queue.Add(payer, () =>
    {
        _done.Add(what);
        Bill.Current.AddMessage(bytes);
    }, kind);
}
