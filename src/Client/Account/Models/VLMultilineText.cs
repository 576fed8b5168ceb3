namespace VelMora.Core.Models;

/// <summary>A text in lines.</summary>
public class VLMultilineText
{
    public virtual List<string> text { get; set; } = [];
}
