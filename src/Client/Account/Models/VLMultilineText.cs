namespace VelMora.Core.Models;

/// <summary>A text as a list of lines.</summary>
public class VLMultilineText
{
    public virtual List<string> text { get; set; } = [];
}
