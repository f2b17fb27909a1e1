Console.WriteLine("Vostrane");
