namespace Vostrane.Game;

/// <summary>The cells set in a grid, as a list of columns for each row.</summary>
[Serializable]
public class SparseBoolArray : IRecordEvents
{
    public List<int>[]? Data;

    /// <summary>The grid of an older file; it is turned into lists when it is read, and never written.</summary>
    public bool[,]? OldData;

    public void ConvertToSparseFormat(bool[,] oldArray)
    {
        Data = new List<int>[oldArray.GetLength(0)];
        for (int row = 0; row < Data.Length; row++)
        {
            Data[row] = [];
            for (int column = 0; column < oldArray.GetLength(1); column++)
                if (oldArray[row, column])
                    Data[row].Add(column);
        }
        OldData = null;
    }

    public void OnSerializing()
    {
        if (OldData != null)
            ConvertToSparseFormat(OldData);
    }

    public void OnDeserialized() => OnSerializing();
}
