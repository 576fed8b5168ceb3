namespace Engine;

/// <summary>Puts the pieces of a line in the order in which they are read: Arabic and Hebrew run from right to left.</summary>
static class TextOrder
{
    /// <summary>1 to the right, -1 to the left, 0 for numbers, signs and spaces.</summary>
    internal static int WayOf(ReadOnlySpan<char> text)
    {
        foreach (char c in text)
        {
            if (c is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC') return -1;
            if (char.IsLetter(c)) return 1;
        }
        return 0;
    }

    /// <summary>Takes each piece with the way it runs, in the order of the text, and tells where its left edge belongs.</summary>
    /// <param name="own">The way of the text as a whole.</param>
    internal static void Arrange(List<(float X, float Width, int Way)> pieces, int own, Action<int, float> place)
    {
        // The gaps between words change places too.
        var atoms = new List<(int Index, float Width, int Way)>();
        float end = 0;
        for (int i = 0; i < pieces.Count; i++)
        {
            if (pieces[i].X > end) atoms.Add((-1, pieces[i].X - end, 0));
            atoms.Add((i, pieces[i].Width, pieces[i].Way));
            end = pieces[i].X + pieces[i].Width;
        }
        int before = own;
        for (int i = 0; i < atoms.Count; i++)
        {
            if (atoms[i].Way != 0) before = atoms[i].Way;
            else
            {
                int next = atoms.FindIndex(i, atom => atom.Way != 0);
                atoms[i] = atoms[i] with { Way = next >= 0 && atoms[next].Way == before ? before : own };
            }
        }
        for (int i = 0; i < atoms.Count;)
        {
            int stop = i;
            while (stop < atoms.Count && atoms[stop].Way == atoms[i].Way) stop++;
            if (atoms[i].Way != own) atoms.Reverse(i, stop - i);
            i = stop;
        }
        if (own < 0) atoms.Reverse();
        float x = 0;
        foreach (var (index, width, _) in atoms)
        {
            if (index >= 0) place(index, x);
            x += width;
        }
    }
}
