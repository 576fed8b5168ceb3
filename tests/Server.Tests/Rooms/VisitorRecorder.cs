using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using Protocol;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>A visitor of a staged room whose connection keeps everything that the room sends until a test takes it.</summary>
sealed class VisitorRecorder
{
    readonly Link mLink = new(Stream.Null, LinkLimits.FromClient);

    public VisitorRecorder(Room room, RoomPlayer account)
    {
        // The link believes that it is still sending, so it only collects what follows.
        IsWriting(mLink) = true;
        Visitor = new Visitor(mLink) { Account = account, Room = room };
        VisitorsOf(room).Add(Visitor);
    }

    public Visitor Visitor { get; }

    /// <summary>Returns everything that the room has sent since the last call.</summary>
    public List<Frame> Take()
    {
        List<Frame> frames = [];
        FrameBuffer pending = Pending(mLink);
        ReadOnlySpan<byte> left = pending.Written;
        while (left.Length > 0)
        {
            int size = BinaryPrimitives.ReadInt32LittleEndian(left);
            frames.Add(Frame.Read(left.Slice(Frame.SizeBytes, size)));
            left = left[(Frame.SizeBytes + size)..];
        }
        // Otherwise the bytes would count as unsent forever. While too many bytes are unsent on all links together, each link closes sooner.
        CountDone(mLink, pending.Length);
        pending.Clear();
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
