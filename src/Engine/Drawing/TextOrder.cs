namespace Engine;

/// <summary>Arranges the pieces of a line as they appear on the screen, since Arabic and Hebrew run from right to left.</summary>
static class TextOrder
{
    /// <summary>Writing direction of the first letter of a text: 1 for left to right, -1 for right to left, 0 if there is no letter.</summary>
    internal static int WayOf(ReadOnlySpan<char> text)
    {
        foreach (char c in text)
        {
            // The ranges of Hebrew, Arabic and related scripts, then those of their presentation forms.
            if (c is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC') return -1;
            if (char.IsLetter(c)) return 1;
        }
        return 0;
    }

    /// <summary>Calculates where the pieces of a line appear on the screen. The pieces are given in the order of the text.</summary>
    /// <param name="textWay">Writing direction of the whole text.</param>
    /// <param name="place">Called with the index of each piece and the position of its left edge.</param>
    internal static void Arrange(List<(float X, float Width, int Way)> pieces, int textWay, Action<int, float> place)
    {
        // The gaps between words are rearranged too. Their index is -1.
        var atoms = new List<(int Index, float Width, int Way)>();
        float end = 0;
        for (int i = 0; i < pieces.Count; i++)
        {
            if (pieces[i].X > end) atoms.Add((-1, pieces[i].X - end, 0));
            atoms.Add((i, pieces[i].Width, pieces[i].Way));
            end = pieces[i].X + pieces[i].Width;
        }
        FillInDirections(atoms, textWay);
        Reorder(atoms, textWay);
        float x = 0;
        foreach (var (index, width, _) in atoms)
        {
            if (index >= 0) place(index, x);
            x += width;
        }
    }

    /// <summary>Gives each piece without a direction that of its neighbours if they agree, else that of the text.</summary>
    static void FillInDirections(List<(int Index, float Width, int Way)> atoms, int textWay)
    {
        int before = textWay;
        for (int i = 0; i < atoms.Count; i++)
        {
            if (atoms[i].Way != 0) before = atoms[i].Way;
            else
            {
                int next = atoms.FindIndex(i, atom => atom.Way != 0);
                bool neighboursAgree = next >= 0 && atoms[next].Way == before;
                atoms[i] = atoms[i] with { Way = neighboursAgree ? before : textWay };
            }
        }
    }

    /// <summary>
    /// Reverses each group of words that runs against the text and then, if the text runs from right to left, the whole line. So English words within Arabic
    /// text keep their order.
    /// </summary>
    static void Reorder(List<(int Index, float Width, int Way)> atoms, int textWay)
    {
        int start = 0;
        while (start < atoms.Count)
        {
            int stop = start;
            while (stop < atoms.Count && atoms[stop].Way == atoms[start].Way) stop++;
            if (atoms[start].Way != textWay) atoms.Reverse(start, stop - start);
            start = stop;
        }
        if (textWay < 0) atoms.Reverse();
    }
}
