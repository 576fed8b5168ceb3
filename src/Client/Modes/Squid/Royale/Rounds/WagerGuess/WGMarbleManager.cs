namespace SR_MiniTasks.WagerGuess;

/// <summary>Gives the players their marbles.</summary>
public sealed class WGMarbleManager : Component
{
    [Field] Template mMarble = null!;

    /// <summary>Adds or removes marbles until the player has that many.</summary>
    public void Deal(WGPlayer player, int count)
    {
        var marbles = player.myMarbles;
        while (marbles.Count < count) marbles.Add(mMarble.Make(player.Node).Get<WGMarble>()!);
        foreach (var marble in marbles.Skip(count)) marble.Node.Destroy();
        marbles.RemoveRange(count, marbles.Count - count);
    }
}
