namespace SR_MiniTasks.WagerGuess;

/// <summary>Gives the players their marbles.</summary>
public sealed class WGMarbleManager : Component
{
    [Field] Template mMarble = null!;

    /// <summary>Adds or removes marbles until the player has that many.</summary>
    public void Deal(WGPlayer player, int count)
    {
        while (player.MarbleCount < count) player.myMarbles.Add(mMarble.Make(player.Node).Get<WGMarble>()!);
        foreach (var marble in player.myMarbles.Skip(count)) marble.Node.Destroy();
        player.myMarbles.RemoveRange(count, player.MarbleCount - count);
    }
}
