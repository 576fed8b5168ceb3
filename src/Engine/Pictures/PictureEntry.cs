using SkiaSharp;

namespace Engine;

/// <summary>A rendered image or a part of one: where it lies on its page, and where it is drawn relative to the image's origin.</summary>
/// <param name="Part">Name of the part; empty for a whole image.</param>
/// <param name="Area">Area on the page, in pixels.</param>
/// <param name="Box">Where <paramref name="Area"/> is drawn.</param>
/// <param name="Full">The whole image with its transparent margins, which <paramref name="Area"/> leaves out.</param>
readonly record struct PictureEntry(string Name, string Part, string Page, SKRectI Area, SKRect Box, SKRect Full)
{
    /// <summary>True if the page may also hold other images. Only the names of such pages have a hyphen, before the number of the page.</summary>
    internal bool IsOnSharedPage => Page.Contains('-');

    internal void Write(BinaryWriter writer)
    {
        writer.Write(Name);
        writer.Write(Part);
        writer.Write(Page);
        foreach (int n in (ReadOnlySpan<int>)[Area.Left, Area.Top, Area.Right, Area.Bottom]) writer.Write(n);
        foreach (float n in (ReadOnlySpan<float>)[Box.Left, Box.Top, Box.Right, Box.Bottom, Full.Left, Full.Top, Full.Right, Full.Bottom]) writer.Write(n);
    }

    internal static PictureEntry Read(BinaryReader reader)
    {
        string name = reader.ReadString();
        string part = reader.ReadString();
        string page = reader.ReadString();
        var area = new SKRectI(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        return new(name, part, page, area, ReadRect(reader), ReadRect(reader));
    }

    static SKRect ReadRect(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
