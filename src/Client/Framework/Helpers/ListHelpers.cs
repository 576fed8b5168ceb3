namespace Tarsel;

/// <summary>Methods of <see cref="Util"/> that work on lists. Where a list may be null, null counts as an empty one.</summary>
public static class ListHelpers
{
    extension(Util)
    {
        public static List<T> FilterList<T>(IEnumerable<T>? list, Func<T, bool> predicate) => [.. list?.Where(predicate) ?? []];
        public static List<T> ToNonNullList<T>(IEnumerable<T>? obj) => [.. obj ?? []];
        public static List<T> UniqueList<T>(IEnumerable<T> list) => [.. list.Distinct()];
        public static void AddElementToArray<T>(ref T[] array, T newItem) => array = [.. array, newItem];

        /// <summary>Index of the first item that matches, or -1.</summary>
        public static int IndexOf<T>(IReadOnlyList<T>? items, Func<T, bool> predicate)
        {
            for (int i = 0; i < (items?.Count ?? 0); i++)
                if (predicate(items![i])) return i;
            return -1;
        }

        public static Comparison<T> GetComparisonAscending<T, TKey>(Func<T, TKey> fieldSelector) =>
            (a, b) => Comparer<TKey>.Default.Compare(fieldSelector(a), fieldSelector(b));

        public static Comparison<T> GetComparisonDescending<T, TKey>(Func<T, TKey> fieldSelector) =>
            (a, b) => Comparer<TKey>.Default.Compare(fieldSelector(b), fieldSelector(a));

        /// <summary>Returns the median. Also sorts the array.</summary>
        public static int Median(int[] list)
        {
            Array.Sort(list);
            int middle = list.Length / 2;
            return list.Length % 2 == 1 ? list[middle] : (int)(((long)list[middle - 1] + list[middle]) / 2);
        }

        public static bool IsNumber(object? obj) => obj is sbyte or byte or short or ushort or int or uint or long or ulong or float or double or decimal;
    }
}
