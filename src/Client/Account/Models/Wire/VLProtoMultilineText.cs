using Api;

namespace VelMora.Core.Models;

/// <summary>A text as a list of lines, which is read from a protobuf message when first needed.</summary>
public sealed class VLProtoMultilineText(MultiLineText proto) : VLMultilineText
{
    List<string>? _text;

    public override List<string> text
    {
        get => _text ??= [.. proto.Text];
        set => _text = value;
    }
}
