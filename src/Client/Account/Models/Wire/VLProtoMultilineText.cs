using Api;

namespace VelMora.Core.Models;

/// <summary>A text in lines, read from a message when first asked for.</summary>
public sealed class VLProtoMultilineText(MultiLineText proto) : VLMultilineText
{
    List<string>? _text;

    public override List<string> text
    {
        get => _text ??= [.. proto.Text];
        set => _text = value;
    }
}
