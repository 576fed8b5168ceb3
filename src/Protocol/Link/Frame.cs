namespace Protocol;

/// <summary>One message of the realtime link. What its number and name stand for depends on its kind, see <see cref="FrameKind"/>.</summary>
public readonly record struct Frame(FrameKind Kind, long Number = 0, string Name = "", KeyValues? Data = null)
{
    /// <summary>Number of bytes before the content of a frame. They hold the size of the content.</summary>
    public const int SizeBytes = 4;

    internal void Write(WireWriter writer)
    {
        writer.WriteByte((byte)Kind);
        writer.WriteWhole(Number);
        writer.WriteText(Name);
        if (Data is not null) writer.WriteObject(Data);
    }

    /// <summary>Reads a frame from its content, without the size before it.</summary>
    public static Frame Read(ReadOnlySpan<byte> content)
    {
        var reader = new WireReader(content);
        var kind = (FrameKind)reader.ReadByte();
        if (kind is FrameKind.None or > FrameKind.Bye) throw new BadFrameException("Unknown kind of message " + (byte)kind);
        long number = reader.ReadWhole();
        string name = reader.ReadKey(); // a text with a limited length
        KeyValues? data = reader.Left > 0 ? reader.ReadObject() : null;
        if (reader.Left > 0) throw new BadFrameException("Bytes after the end of the message");
        return new Frame(kind, number, name, data);
    }
}
