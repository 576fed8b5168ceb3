using Server.Tests.Rooms;

namespace Server.Tests;

/// <summary>Who is served next, and who waits.</summary>
public sealed class FairQueueTests
{
    readonly Jumps _time = new();
    readonly FairQueue _queue = new();
    readonly List<string> _done = [];
    readonly Bill _mob, _ann;

    public FairQueueTests()
    {
        var bills = new Bills(new ServerClock(machine: _time));
        (_mob, _ann) = (bills.Of("mob"), bills.Of("ann"));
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
    public void What_is_merely_read_uses_up_no_bill_on_which_somebody_else_signs_in()
    {
        while (_queue.HasRoomFor(_mob).AsTask().IsCompleted) _mob.AddMessage(100_000);
        Add(_mob, "a newcomer", bytes: 100);
        DoAll();
        Assert.Equal(["a newcomer"], _done);
        _mob.AddMessage(1_000_000);
        Add(_mob, "another", bytes: 100);
        DoAll();
        Assert.Equal("another", _done[^1]);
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
