using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Finds a free number, colour and spawn point for each player in a classic room.</summary>
/// <param name="left">Players who have left the match and are still shown with their number.</param>
sealed class ClassicSeating(ClassicRoom room, IReadOnlyList<ClassicSeat> left)
{
    byte mLastNumber;

    public static string ChosenColor(RoomPlayer account) => account.Equipped.GetValueOrDefault(Avatar.COLOR_SLOT, "");

    /// <summary>The colour that the player has chosen, or a free one if somebody here has it. If no colour is free, players share one.</summary>
    /// <param name="seat">The player's present seat, whose colour counts as free; null if the player is only joining.</param>
    public int FreeColor(RoomPlayer account, ClassicSeat? seat = null)
    {
        int[] colors = [.. room.World.Content.Config("jsons/zor_custColor").GetProperty("colors")
            .EnumerateArray().Select(c => c.GetProperty("id").GetInt32())];
        bool hasChosen = int.TryParse(ChosenColor(account), out int chosen) && colors.Contains(chosen);
        int preferred = hasChosen ? chosen : colors[0];
        return colors.Prepend(preferred).FirstOrDefault(IsFree, preferred);

        bool IsFree(int color) => !room.Seats.Any(s => s != seat && s.Color == color);
    }

    /// <summary>The next number that nobody has. Numbers are used again after 255, since many players come and go.</summary>
    public byte FreeNumber()
    {
        do
        {
            mLastNumber = mLastNumber == byte.MaxValue ? (byte)1 : (byte)(mLastNumber + 1);
        }
        while (IsTaken(mLastNumber));
        return mLastNumber;

        bool IsTaken(byte number) => room.Seats.Concat(left).Any(s => s.Number == number);
    }

    public int FreeSpawn()
    {
        int spawn = 0;
        while (room.Players.Any(s => s.Spawn == spawn)) spawn++;
        return spawn;
    }
}
