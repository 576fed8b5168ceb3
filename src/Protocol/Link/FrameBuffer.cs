namespace Protocol;

/// <summary>Complete frames in wire form, ready to be sent to one connection or to many.</summary>
public sealed class FrameBuffer
{
    readonly WireWriter mWriter = new();
    readonly byte[] mSize = new byte[Frame.SizeBytes];

    public int Length => mWriter.Length;
    public ReadOnlySpan<byte> Written => mWriter.Written;

    internal ReadOnlyMemory<byte> Memory => mWriter.Memory;

    public void Clear() => mWriter.Clear();

    public void Add(ReadOnlySpan<byte> frames) => mWriter.WriteBytes(frames);

    public void Add(in Frame frame)
    {
        int start = mWriter.Length;
        mWriter.WriteBytes(mSize);
        frame.Write(mWriter);
        mWriter.PatchInt(start, mWriter.Length - start - Frame.SizeBytes);
    }
}
