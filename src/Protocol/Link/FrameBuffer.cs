namespace Protocol;

/// <summary>Holds complete frames as bytes, ready to be sent to one or many connections.</summary>
public sealed class FrameBuffer
{
    readonly WireWriter mWriter = new();
    readonly byte[] mSizePlaceholder = new byte[Frame.SizeBytes];

    public int Length => mWriter.Length;
    public ReadOnlySpan<byte> Written => mWriter.Written;

    internal ReadOnlyMemory<byte> Memory => mWriter.Memory;

    public void Clear() => mWriter.Clear();

    public void Add(ReadOnlySpan<byte> frames) => mWriter.WriteBytes(frames);

    public void Add(in Frame frame)
    {
        int start = mWriter.Length;
        mWriter.WriteBytes(mSizePlaceholder);
        frame.Write(mWriter);
        mWriter.PatchInt(start, mWriter.Length - start - Frame.SizeBytes);
    }
}
