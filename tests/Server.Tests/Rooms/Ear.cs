using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using Protocol;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>The end of a line into a staged room: keeps all that the room sends there until somebody looks.</summary>
sealed class Ear
{
    readonly Link mLink = new(Stream.Null, LinkLimits.FromClient);

    public Ear(Room room, RoomPlayer account)
    {
        // As if something were under way already, nothing leaves.
        IsWriting(mLink) = true;
        Visitor = new Visitor(mLink) { Account = account, Room = room };
        VisitorsOf(room).Add(Visitor);
    }

    public Visitor Visitor { get; }

    /// <summary>What has come since the last time.</summary>
    public List<Frame> Take()
    {
        List<Frame> frames = [];
        FrameBuffer told = Pending(mLink);
        for (ReadOnlySpan<byte> left = told.Written; left.Length > 0;)
        {
            int size = BinaryPrimitives.ReadInt32LittleEndian(left);
            frames.Add(Frame.Read(left.Slice(Frame.SizeBytes, size)));
            left = left[(Frame.SizeBytes + size)..];
        }
        CountDone(mLink, told.Length);
        told.Clear();
        return frames;
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "mFlushing")]
    static extern ref bool IsWriting(Link link);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "mPending")]
    static extern ref FrameBuffer Pending(Link link);

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "CountDone")]
    static extern void CountDone(Link link, int bytes);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "mVisitors")]
    static extern ref List<Visitor> VisitorsOf(Room room);
}
