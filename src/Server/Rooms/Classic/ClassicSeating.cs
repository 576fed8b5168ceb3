using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>What tells players of a classic room apart: each has a number, a colour and a place to stand that nobody else has.</summary>
/// <param name="left">Who has left the match, and is still shown with his number.</param>
sealed class ClassicSeating(ClassicRoom room, IReadOnlyList<ClassicSeat> left)
{
    byte mLastNumber;

    public static string ChosenColor(RoomPlayer account) => account.Equipped.GetValueOrDefault(Avatar.COLOR_SLOT, "");

    /// <summary>His own colour, unless somebody here has it.</summary>
    public int FreeColor(RoomPlayer account, ClassicSeat? seat = null)
    {
        int[] colors = [.. room.World.Content.Config("jsons/zor_custColor").GetProperty("colors")
            .EnumerateArray().Select(c => c.GetProperty("id").GetInt32())];
        int own = int.TryParse(ChosenColor(account), out int worn) && colors.Contains(worn) ? worn : colors[0];
        return colors.Prepend(own).FirstOrDefault(color => !room.Seats.Any(s => s != seat && s.Color == color), own);
    }

    /// <summary>Many come and go where one match follows another.</summary>
    public byte FreeNumber()
    {
        do mLastNumber = mLastNumber == byte.MaxValue ? (byte)1 : (byte)(mLastNumber + 1);
        while (room.Seats.Concat(left).Any(s => s.Number == mLastNumber));
        return mLastNumber;
    }

    public int FreeSpawn()
    {
        for (int spawn = 0; ; spawn++)
            if (!room.Players.Any(s => s.Spawn == spawn)) return spawn;
    }
}
