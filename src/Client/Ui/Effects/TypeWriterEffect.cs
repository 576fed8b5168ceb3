using System.Collections;
using System.Text;

namespace Client;

/// <summary>Writes a text letter by letter. Colours, bold and italics are kept.</summary>
public sealed class TypeWriterEffect : Component
{
    Label? mInputField;
    Routine? printing;
    string colorTag = "";
    bool boldTagOpen, italicTagOpen;

    /// <param name="typingSpeed">Seconds for each letter.</param>
    public void ShowTextInTypeWriterEffect(string text, float typingSpeed, Label inputField)
    {
        StopPriniting();
        mInputField = inputField;
        ResetVariable();
        printing = Run(Print(text, typingSpeed));
    }

    public void StopPriniting()
    {
        Stop(printing);
        if (mInputField != null) mInputField.Text = "";
    }

    public void ResetVariable()
    {
        colorTag = "";
        boldTagOpen = false;
        italicTagOpen = false;
        if (mInputField != null) mInputField.Text = "";
    }

    IEnumerator Print(string text, float typingSpeed)
    {
        var written = new StringBuilder();
        double nextDue = Clock.Now;
        int position = 0;
        while (position < text.Length)
        {
            int tagEnd = text[position] == '<' ? text.IndexOf('>', position) : -1;
            if (tagEnd > 0)
            {
                ReadTag(text[(position + 1)..tagEnd]);
                position = tagEnd + 1;
                continue;
            }
            Write(written, text[position]);
            position++;
            nextDue += typingSpeed;
            // Letters that are due in the same frame are shown together.
            bool isNextDue = nextDue <= Clock.Now && position < text.Length;
            if (isNextDue) continue;
            mInputField!.Text = written.ToString();
            while (nextDue > Clock.Now) yield return null;
        }
        // If the text ends with a tag, the letters before it may not have been shown yet.
        mInputField!.Text = written.ToString();
    }

    void ReadTag(string tag)
    {
        bool opens = !tag.StartsWith('/');
        if (tag.Contains("color", StringComparison.Ordinal)) colorTag = opens ? tag : "";
        else if (tag.TrimStart('/') == "b") boldTagOpen = opens;
        else if (tag.TrimStart('/') == "i") italicTagOpen = opens;
    }

    // Each letter gets tags of its own, so that the text is valid after every one.
    void Write(StringBuilder to, char letter)
    {
        if (boldTagOpen) to.Append("<b>");
        if (italicTagOpen) to.Append("<i>");
        if (colorTag == "") to.Append(letter);
        else to.Append('<').Append(colorTag).Append('>').Append(letter).Append("</color>");
        if (italicTagOpen) to.Append("</i>");
        if (boldTagOpen) to.Append("</b>");
    }
}
