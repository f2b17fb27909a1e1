namespace Vostrane.Game;

/// <summary>Shows one of several models of the same thing, such as a winch of each level.</summary>
public class ModelManager : Component
{
    [LevelValue]
    GameObject[] PrimaryModels = [];

    /// <summary>Index of the model that was chosen last; -1 for none.</summary>
    public int selectedModel { get; private set; } = -1;

    public void SelectPrimaryModel(int id) => selectedModel = Select(PrimaryModels, id);

    static int Select(GameObject[] models, int id)
    {
        id = Math.Min(Math.Max(id, 0), models.Length - 1);
        for (int i = 0; i < models.Length; i++)
            models[i].Active = i == id;
        return id;
    }

    public void HideAll()
    {
        foreach (GameObject model in PrimaryModels)
            model.Active = false;
    }

    public void Show()
    {
        if (selectedModel != -1)
            SelectPrimaryModel(selectedModel);
    }
}
